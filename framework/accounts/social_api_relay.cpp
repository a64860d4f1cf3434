/*
 * Turns request objects into calls on one shared dispatch and replies into a ServerCode. send()
 * builds an outer map that names the sender, puts the action's fields under "SendData" and hands
 * the result to send_request(). The reply reaches process_server_response(), which sets ServerCode
 * before raising the finished event, so listeners can rely on it. UserDataRelay also compares the
 * echoed request with what was sent, while ClearDataRelay looks only for an error.
 */
#include "framework/accounts/social_api_relay.h"

#include "engine/values/number_text.h"
#include "framework/accounts/user_ids.h"
#include "framework/net/calls/dispatch_qv_server.h"
#include "framework/net/calls/network_environment_manager.h"
#include "framework/runtime/device/app_info.h"
#include "framework/runtime/numbers/date_time_utilities.h"

#include <algorithm>
#include <stdexcept>

namespace hadrix {

using engine::Value;
using engine::ValueList;
using engine::ValueMap;
using Code = SocialApiRelay::VerificationCodes;

// The address is looked up once and then kept, so a later change of environment has no effect on
// it. A null dispatch is not kept: the next request tries to connect again.
Dispatch* SocialApiRelay::get_dispatch()
{
	if (!s_url) s_url = NetworkEnvironmentManager::get_current_url(SYSTEM_IDENTIFIER);
	if (!s_dispatch) s_dispatch = Dispatch::connect(*s_url);
	return s_dispatch.get();
}

ValueMap SocialApiRelay::get_base_data_dictionary()
{
	const AppInfo* const app = AppInfo::Instance();
	return {{"Build", app ? app->Version() : 0.f}};
}

ValueMap SocialApiRelay::get_base_server_data_dictionary() const
{
	const std::optional<std::string>& advertiser_id = UserIDs::AdvertiserID();
	ValueMap request{{"AdvertiserId", advertiser_id ? Value(*advertiser_id) : Value()},
	                 {"VendorId", UserIDs::VendorID()},
	                 {"Timestamp", engine::number_text(DateTimeUtilities::get_epoch_utc_timestamp_double())}};
	if (!PlayerId.empty()) request.set("PlayerId", PlayerId);
	if (!SecondaryPlayerIds) return request;

	ValueList ids;
	// Kind and id are joined into one text, so the id "42" of the kind "abc" becomes "abc_42".
	// Entries in which either part is empty are left out, and the list is sent even if nothing
	// remains.
	for (const auto& [kind, value] : *SecondaryPlayerIds)
		if (const std::string id = value.get_or(std::string()); !kind.empty() && !id.empty())
			ids.push_back(kind + "_" + id);
	request.set("SecondaryPlayerIds", std::move(ids));
	return request;
}

std::string SocialApiRelay::ErrorText() const
{
	const std::string number = std::to_string(int32_t(ServerCode));
	// A status without a declared name shows its number twice: 7 gives "7:7".
	return number + ":" +
	       (engine::is_declared(ServerCode) ? std::string(engine::name_of(ServerCode)) : number);
}

void SocialApiRelay::send_request(ValueMap request)
{
	Dispatch* const dispatch = get_dispatch();
	if (!dispatch) {
		// The finished event is raised before send() returns in this case, so a caller must have
		// its listeners and state ready before sending.
		ServerCode = Code::ServerUnreachable;
		return invoke_on_call_finished_event();
	}
	// The dispatch is shared, so the controls are set anew for each request, ahead of the send
	// that uses them.
	dispatch->set_control(DispatchQVServer::QV_SERVER_CALL_QUERY_PARAMS_KEY,
	                      ValueMap{{REQUIRE_QVUSER_KEY, true}});
	dispatch->set_control(DispatchQVServer::QV_SERVER_CALL_SYSTEM_VERSION_KEY, 1);
	send_through(*dispatch, share(std::move(request)));
}

void SocialApiRelay::require(bool condition, const char* message)
{
	if (!condition) throw std::invalid_argument(message);
}

bool SocialApiRelay::has_empty(const Texts& texts) { return std::ranges::count(texts, "") > 0; }

// ---- UserDataRelay

void UserDataRelay::send()
{
	ValueMap send_data = get_base_data_dictionary();
	send_data.set("ActionType", ACTION_TYPE());
	add_send_data(send_data);
	ValueMap request = get_base_server_data_dictionary();
	request.set("SendData", std::move(send_data));
	// Counted before sending, because the request may finish inside send_request() and its
	// listeners should see this attempt included.
	++AttemptCount;
	send_request(std::move(request));
}

void UserDataRelay::process_server_response(const ValueMap& result)
{
	ServerCode = check_reply(result);
	invoke_on_call_finished_event();
}

Code UserDataRelay::check_reply(const ValueMap& result)
{
	// Tests run from the outside in: a transport error first, then a readable whole-number status,
	// then the status itself. A status of 7 is returned as code 7 without a look at the rest of
	// the reply.
	if (result.contains(ERROR_STR_KEY)) return Code::ServerError;
	const Value* const data = result.find(KEY_DATA);
	if (!data || !(*data)["Status"].is_number()) return Code::InvalidData;
	const std::optional<int32_t> status = engine::parse_int((*data)["Status"].text());
	if (!status) return Code::InvalidData;
	if (Code(*status) != Code::Success) return Code(*status);

	// The echo is the whole request, so it has a "SendData" of its own with the action's fields.
	// The results are read only after the echo has matched, which keeps the answer to a different
	// request from being stored.
	const Value& echo = (*data)["SendData"];
	const bool is_valid =
	    echo.get_if<ValueMap>() && verify_sent_data(echo) && read_returned_data((*data)["ReturnData"]);
	return is_valid ? Code::Success : Code::InvalidData;
}

bool UserDataRelay::verify_sent_data(const Value& echoed_request) const
{
	return echoed_request["PlayerId"] == Value(PlayerId) && echoed_request["SendData"].get_if<ValueMap>();
}

// ---- ClearDataRelay

ClearDataRelay::ClearDataRelay(Texts user_ids) : m_user_ids(std::move(user_ids))
{
	require(!m_user_ids.empty(), "User id(s) missing");
}

void ClearDataRelay::send()
{
	ValueMap request = get_base_server_data_dictionary();
	// The users stand beside the sender's fields, not inside a "SendData" map. The constructor
	// sets no PlayerId, so that field is absent unless the caller fills it.
	request.set("ClearUsers", to_list(m_user_ids));
	send_request(std::move(request));
}

void ClearDataRelay::process_server_response(const ValueMap& result)
{
	ServerCode = result.contains(ERROR_STR_KEY) ? Code::ServerError : Code::Success;
	invoke_on_call_finished_event();
}

} // namespace hadrix
