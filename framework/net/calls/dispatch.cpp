/*
 * Picks the class for a URI by its scheme and hands incoming dictionaries to callbacks by channel
 * name. The registered handlers serve as prototypes: connect() and listen() parse the URI, find a
 * handler for its scheme and ask it for a connection. Receive callbacks are shared by all
 * connections, while controls belong to a single one.
 */
#include "framework/net/calls/dispatch.h"

#include "framework/net/calls/dispatch_qv_server.h"

#include <algorithm>

namespace hadrix {

static std::string or_default(const std::string& channel) { return channel.empty() ? "default" : channel; }

std::vector<std::shared_ptr<Dispatch>>& Dispatch::handlers()
{
	// Built on first use, so a handler can be registered even while other static objects are being
	// initialised.
	static std::vector<std::shared_ptr<Dispatch>> s_dispatch_handlers{std::make_shared<DispatchQVServer>()};
	return s_dispatch_handlers;
}

void Dispatch::register_handler(std::shared_ptr<Dispatch> prototype)
{
	if (prototype) handlers().push_back(std::move(prototype));
}

Dispatch* Dispatch::find_handler(const engine::Url& uri)
{
	// The oldest registration wins: a later handler for "qv" is not reached while DispatchQVServer
	// lists that scheme.
	for (const std::shared_ptr<Dispatch>& handler : handlers())
		if (std::ranges::count(handler->URISchemes, uri.scheme)) return handler.get();
	return nullptr;
}

std::shared_ptr<Dispatch> Dispatch::connect(std::string_view uri, const std::string& network_name)
{
	const std::optional<engine::Url> parsed = engine::Url::parse(uri);
	Dispatch* const handler = parsed ? find_handler(*parsed) : nullptr;
	return handler ? handler->clone_and_connect(*parsed, network_name) : nullptr;
}

std::shared_ptr<Dispatch> Dispatch::listen(std::string_view uri)
{
	const std::optional<engine::Url> parsed = engine::Url::parse(uri);
	Dispatch* const handler = parsed ? find_handler(*parsed) : nullptr;
	return handler ? handler->clone_and_listen(*parsed) : nullptr;
}

void Dispatch::set_receive_callback(DispatchCallback callback, const std::string& channel)
{
	s_callbacks[or_default(channel)] = std::move(callback);
}

void Dispatch::set_error_callback(DispatchCallback callback, const std::string& channel)
{
	s_error_callbacks[or_default(channel)] = std::move(callback);
}

bool Dispatch::call(const engine::ValueMap& contents, const std::string& target_channel) const
{
	const auto found = s_callbacks.find(or_default(target_channel));
	// A channel whose callback was set to an empty function counts as having none; invoking it
	// would throw std::bad_function_call.
	if (found == s_callbacks.end() || !found->second) return false;
	const DispatchCallback callback = found->second; // it may replace itself
	callback(NetworkName, contents);
	return true;
}

void Dispatch::set_control(const std::string& key, engine::Value value)
{
	// Replacing a control makes a new Value instead of assigning to the old one, so a pointer
	// obtained earlier from control() keeps the value it had.
	if (value.is_nothing())
		m_controls.erase(key);
	else
		m_controls[key] = std::make_shared<engine::Value>(std::move(value));
}

std::shared_ptr<engine::Value> Dispatch::control(const std::string& key) const
{
	const auto found = m_controls.find(key);
	return found == m_controls.end() ? std::make_shared<engine::Value>() : found->second;
}

} // namespace hadrix
