#include "framework/accounts/account_requests.h"

#include "framework/accounts/accounts_manager.h"
#include "framework/accounts/qv_fix_token_then_resend.h"
#include "framework/net/calls/data_encryptor.h"
#include "framework/net/calls/endpoints_relay.h"
#include "framework/runtime/text/mini_json_extensions.h"
#include "framework/services/metrics/metrics.h"
#include "framework/services/metrics/metrics_keys.h"

#include <optional>
#include <utility>

namespace hadrix {

using engine::ValueMap;

namespace {

// Limits the repairs of one request, so that a server that refuses every token cannot keep it going.
class Repairs {
public:
	// Returns true if a repair has started; the relay then finishes again. If the repair that the relay's
	// error calls for is used up, the error becomes that repair's final error.
	bool try_start(const AccountPtr& account, const std::shared_ptr<EndpointsRelay>& relay)
	{
		ServerErrorCode& code = relay->ResponseErrorCode;
		if (code == ServerErrorCode::ServerTokenExpired) {
			if (!std::exchange(m_has_renewed, true)) {
				QVFixTokenThenResend::renew(account, relay);
				return true;
			}
			code = ServerErrorCode::ClientTokenExpired;
		} else if (code == ServerErrorCode::ServerTokenInvalid) {
			if (!std::exchange(m_has_logged_in, true)) {
				QVFixTokenThenResend::relogin(account, relay);
				return true;
			}
			code = ServerErrorCode::ClientTokenInvalid;
		}
		return false;
	}

private:
	bool m_has_renewed = false;
	bool m_has_logged_in = false;
};

} // namespace

void AccountRequests::set_unit_test_response(ValueMap response)
{
	m_unit_test_response.push_back(std::move(response));
}

void AccountRequests::set_unit_test_response(std::string_view json)
{
	set_unit_test_response(MiniJsonExtensions::dictionary_from_json(json).value_or(ValueMap()));
}

std::string AccountRequests::Result::text(std::string_view field) const
{
	const engine::Value* const value = data.find(field);
	return value ? value->get_or(std::string()) : "";
}

void AccountRequests::send(Request request, std::function<void(const Result&)> on_result)
{
	const auto relay = std::make_shared<EndpointsRelay>();
	relay->on_call_finished_event.add([account = request.repair_for, repairs = std::make_shared<Repairs>(),
	                                   on_result = std::move(on_result)](QVServerRelay& finished) {
		const auto sender = std::dynamic_pointer_cast<EndpointsRelay>(finished.shared_from_this());
		if (!sender) return on_result({ErrorCode::ClientMissingData, "Server object missing"});
		if (account && repairs->try_start(account, sender)) return;
		on_result({sender->ResponseErrorCode, sender->ResponseErrorMessage, sender->ResponseData});
	});

	std::optional<ValueMap> canned;
	if (!m_unit_test_response.empty()) {
		canned = std::move(m_unit_test_response.front());
		m_unit_test_response.pop_front();
	}
	relay->send(AccountsManager::URL_ID, share(std::move(request.body)), request.is_encrypted, canned);
}

AccountRequests::Result AccountRequests::take_server_key(const Result& reply)
{
	if (DataEncryptor::set_server_public_key(reply.text(KEY_PUBLIC_KEY))) return {};
	return {ErrorCode::ClientInvalidKey, "Failed to get authorization data from server"};
}

// The message about a reply that is not JSON quotes that reply, which may hold a session token.
static std::string without_quoted_reply(const std::string& message)
{
	return message.substr(0, message.find(" Data string: "));
}

void AccountRequests::track_result(const char* event_name, const Result& result, ValueMap details)
{
	using Keys = MetricsKeysAccountsManager;
	const std::string number = std::to_string(int32_t(result.code));
	const std::string name(engine::is_declared(result.code) ? engine::name_of(result.code) : number);
	details.set(Keys::JSON_PARAM_ERROR_STR, without_quoted_reply(result.message));
	const ValueMap data{{Keys::PARAM_ERROR, name + "(" + number + ")"},
	                    {Keys::PARAM_ADDITIONAL_DATA, MiniJsonExtensions::to_json(details).value_or("")}};
	Metrics::track_event(MetricEventData(event_name, data), MetricsLevel::Normal);
}

} // namespace hadrix
