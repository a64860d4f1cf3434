/*
 * Routes a request to a file or an action and turns the outcome into a reply. The constructor lets
 * the services register their handlers. serve() then answers a GET from the file handler and
 * passes a POST to serve_call(), which opens the envelope, finds the action by path and name, runs
 * it and wraps its data. Refusals thrown as ServerError on the way become error replies in
 * serve().
 */
#include "platform/servers/servers.h"

#include "engine/content/resources.h"
#include "engine/core/log.h"
#include "engine/system/files.h"
#include "engine/values/date.h"
#include "platform/servers/server_envelope.h"
#include "platform/servers/services.h"

#include <cstdlib>

namespace platform {

static std::shared_ptr<Servers> s_stand_in;

std::string ServerCall::text(const char* field) const
{
	// The null default lets a missing field and one of the wrong type end in the same error.
	const Json value = body.value(field, Json());
	if (!value.is_string() || value == "")
		throw ServerError{ServerError::MissingData, std::string("The field ") + field + " is missing."};
	return value;
}

void Servers::use_stand_in()
{
	const char* const folder = std::getenv("TALLOWICK_SERVERS");
	s_stand_in = std::make_shared<Servers>(folder && *folder ? folder : engine::data_folder() + "/servers");
	// The handler shares ownership, so a request in progress keeps its object even if
	// use_stand_in() is called again.
	engine::LocalHosts::set(DOMAIN, [servers = s_stand_in](const engine::HttpRequest& request) {
		return servers->serve(request);
	});
}

Servers& Servers::stand_in() { return *s_stand_in; }

// Without settings every call is refused, as if the game were offline.
static Json read_settings()
{
	constexpr const char* PATH = "data/Servers.json";
	// A missing file gives an empty text, which fails to parse just as a damaged one does.
	Json settings = Json::parse(engine::load_text(PATH).value_or(""), nullptr, /*allow_exceptions=*/false);
	if (settings.is_object()) return settings;
	engine::log_error(std::string(PATH) + " is missing or is not a JSON object.");
	return Json::object();
}

Servers::Servers(std::string folder)
    : m_folder(std::move(folder)), m_settings(std::make_shared<Json>(read_settings()))
{
	for (const auto add_service : {add_core_service, add_receipt_service, add_download_service,
	                               add_account_service, add_social_service, add_tournament_service})
		add_service(*this);
}

void Servers::add_action(const std::string& path, const std::string& name, Action action, Access access)
{
	// A second action with the same path and name replaces the first.
	m_actions[{path, name}] = {std::move(action), access};
}

engine::HttpReply Servers::serve(const engine::HttpRequest& request) const
{
	const std::optional<engine::Url> url = engine::Url::parse(request.url);
	if (!url) return {.status = 400, .body = "Bad request"};
	if (!request.is_post) {
		std::optional<std::string> file = m_files ? m_files(url->path) : std::nullopt;
		return {.status = file ? 200 : 404, .body = std::move(file).value_or("Not found")};
	}
	try {
		return serve_call(request, url->path);
	} catch (const ServerError& error) {
		return make_error_reply(error);
	} catch (const Json::exception&) { // its text may quote the request
		return make_error_reply({ServerError::InvalidData, "A field is missing or has the wrong type."});
	}
}

engine::HttpReply Servers::serve_call(const engine::HttpRequest& request, const std::string& path) const
{
	const int64_t now =
	    (engine::Date::utc_now().ticks() - engine::UNIX_EPOCH_TICKS) / engine::TimeSpan::PER_SECOND;
	// Local to the call: its destructor releases the folder's lock once the reply is made, so
	// calls that use tables take turns.
	ServerStore store(m_folder);
	const OpenedRequest opened = open_request(request, m_settings->value("app_id", ""), store, now);
	const std::string name = opened.body.value("action", "");
	// The call refers to these locals, so an action must not keep it after returning.
	const ServerCall call{name, opened.body, store, *m_settings, now, opened.session};
	if (before_action) before_action(call);

	const auto entry = m_actions.find({path, name});
	if (entry == m_actions.end()) throw ServerError{ServerError::NotAllowed, "Unknown action."};
	// Actions added as EncryptedOnly rely on this to find call.session set.
	if (entry->second.access == Access::EncryptedOnly && !opened.session)
		throw ServerError{ServerError::NotAllowed, "This action must be encrypted."};
	return make_reply(opened, entry->second.action(call));
}

} // namespace platform
