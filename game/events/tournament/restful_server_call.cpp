/*
 * Sends one action to the tournament server and turns the reply into an error code and response
 * data. send() opens the shared connection if there is none, adds the action and the user ids to
 * the data, announces the request and passes it on. process_server_response() stores the outcome
 * before it raises the finished event, so a callback can check the call with validate_response()
 * and then read values with get_response().
 */
#include "game/events/tournament/restful_server_call.h"

#include "framework/accounts/user_ids.h"
#include "framework/net/calls/dispatch_qv_server.h"
#include "framework/runtime/collections/dictionary_extensions.h"
#include "framework/runtime/diagnostics/debug_manager.h"
#include "framework/runtime/diagnostics/error_display.h"
#include "framework/runtime/lifecycle/unit_test_mode.h"
#include "game/save/saved.h"

#include <algorithm>
#include <exception>
#include <utility>

namespace game {

using engine::Value;
using engine::ValueMap;
using hadrix::DebugManager;
using hadrix::UserIDs;

// Read through IsStaging(), which ignores it outside debug builds.
static Saved<bool> s_is_staging{RESTfulServerCall::SAVE_KEY_IS_STAGING};

// The path travels in the request's data under KEY_ACTION and is not added to the URL. An action
// without an entry here is sent with an empty string.
const std::map<RESTfulActionType, std::string> RESTfulServerCall::ACTIONS = {
    {RESTfulActionType::TournamentDebugCalculate, "debug/tournament/calculate_tournament"},
    {RESTfulActionType::TournamentDebugCreate, "debug/tournament/create_tournament"},
    {RESTfulActionType::TournamentDebugEnd, "debug/tournament/end_tournament"},
    {RESTfulActionType::TournamentDebugReset, "debug/tournament/reset_tournament"},
    {RESTfulActionType::TournamentGetLeaderboard, "tournament/get_leaderboard"},
    {RESTfulActionType::TournamentGetPercentile, "tournament/get_percentile"},
    {RESTfulActionType::TournamentGetState, "tournament/get_tournament_state"},
    {RESTfulActionType::TournamentEnroll, "tournament/enroll"},
    {RESTfulActionType::TournamentPostProfit, "tournament/post_profit_per_second"},
};

RESTfulServerCall::RESTfulServerCall(RESTfulActionType action_type, ValueMap data)
    : ActionType(action_type), Data(std::move(data))
{}

// ---- The connection

bool RESTfulServerCall::IsStaging() { return DebugManager::IsDebugBuild() && s_is_staging; }
// Leaves an open connection as it is. send() connects only when there is none, so the new choice
// takes effect at the next connect_dispatch().
void RESTfulServerCall::set_IsStaging(bool is_staging) { s_is_staging = is_staging; }

std::string RESTfulServerCall::get_url()
{
	if (!DebugManager::IsDebugBuild()) return URL_RELEASE;
	return IsStaging() ? URL_STAGING : URL_DEVELOPMENT;
}

void RESTfulServerCall::connect_dispatch()
{
	// The old connection is dropped first, so an empty URL or a failed attempt leaves none, and
	// the next send() tries again.
	s_dispatch = nullptr;
	const std::string url = get_url();
	if (url.empty()) return;
	try {
		s_dispatch = hadrix::Dispatch::connect(url);
	} catch (...) {
		// The exception goes no further; callers notice the failure by the null s_dispatch.
		hadrix::ErrorDisplay::Instance().log_exception(std::current_exception());
	}
}

void RESTfulServerCall::set_dispatch_controls(hadrix::Dispatch& dispatch)
{
	dispatch.set_control(hadrix::DispatchQVServer::QV_SERVER_CALL_SYSTEM_VERSION_KEY,
	                     hadrix::QVServerCall::SYSTEM_VERSION);
}

// ---- Sending

void RESTfulServerCall::send(RESTfulActionType action_type, ValueMap data, FinishedCallback callback)
{
	const auto call = std::make_shared<RESTfulServerCall>(action_type, std::move(data));
	// The callback must be added before sending, because without a connection the call finishes
	// inside send().
	if (callback) call->on_call_finished_event.add(std::move(callback));
	call->send();
}

void RESTfulServerCall::send(RESTfulActionType action_type, FinishedCallback callback)
{
	send(action_type, ValueMap(), std::move(callback));
}

void RESTfulServerCall::send()
{
	if (!s_dispatch) connect_dispatch();
	// This comes before the send event, so listeners hear nothing of a request that has no server.
	// On a fresh call m_has_response_data is still false, and validate_response() therefore
	// rejects it.
	if (!s_dispatch) return invoke_on_call_finished_event();

	ResponseErrorCode = ErrorCode::None;
	ResponseErrorMessage.clear();
	ResponseData.clear();
	m_has_response_data = false;
	Data[KEY_ACTION] = ACTIONS.contains(ActionType) ? ACTIONS.at(ActionType) : std::string();
	Data[KEY_ADVERTISER_ID] = UserIDs::get_user_id(hadrix::UserIDType::AdvertiserID);
	Data[KEY_VENDOR_ID] = UserIDs::VendorID();
	// Raised after the action and ids are filled in, so listeners see the data as it will be sent.
	on_restful_server_call_send_event(ActionType, Data);
	// In a running test suite the request is announced but never leaves, and no finished event is
	// raised here.
	if (hadrix::UnitTestManager::IsSuiteRunning()) return;

	set_dispatch_controls(*s_dispatch);
	// The request gets its own copy, so later changes to Data do not reach it.
	send_through(*s_dispatch, std::make_shared<ValueMap>(Data));
}

// ---- The reply

void RESTfulServerCall::process_server_response(const ValueMap& result)
{
	using hadrix::DictionaryExtensions;
	on_restful_server_call_receive_event(ActionType, result);
	if (DictionaryExtensions::bool_or_default(result, KEY_SUCCESS, false, /*show_errors=*/false)) {
		const Value* const data = result.find(KEY_DATA);
		ResponseErrorCode = ErrorCode::None;
		// A successful reply without a map under KEY_DATA keeps ErrorCode::None but has no data,
		// so validate_response() still returns false for it. An empty map does count as data.
		m_has_response_data = data && data->kind() == Value::Map;
		ResponseData = m_has_response_data ? *data->get_if<ValueMap>() : ValueMap();
	} else if (int32_t code;
	           DictionaryExtensions::try_get_int(result, KEY_ERROR_CODE, code, /*show_errors=*/false)) {
		ResponseErrorCode = ErrorCode(code);
		ResponseErrorMessage =
		    DictionaryExtensions::string_or_default(result, KEY_ERROR_MSG, {}, /*show_errors=*/false);
	} else {
		// The reply reports neither success nor a readable error code.
		ResponseErrorCode = ErrorCode::ClientUnknownError;
		ResponseErrorMessage = "Unknown Error";
	}
	invoke_on_call_finished_event();
}

bool RESTfulServerCall::validate_response(const RESTfulServerCall* call,
                                          const std::vector<std::string>& required_keys)
{
	if (!call) return false;
	// A whitelisted error brings no data to rely on, so it passes only when the caller requires no
	// keys.
	if (std::ranges::count(ERROR_WHITELIST, call->ResponseErrorCode) > 0) return required_keys.empty();
	return call->ResponseErrorCode == ErrorCode::None && call->m_has_response_data &&
	       std::ranges::all_of(required_keys,
	                           [&](const std::string& key) { return call->ResponseData.contains(key); });
}

const Value& RESTfulServerCall::get_response(std::string_view key) const
{
	// Static, so that the returned reference outlives this method. A reference to a found value
	// lasts only as long as its entry in ResponseData.
	static const Value MISSING;
	const Value* const value = ResponseData.find(key);
	return value ? *value : MISSING;
}

void RESTfulServerCall::debug_set_response_data(ValueMap data)
{
	// Sets the flag as a real reply would, but leaves the error code alone.
	ResponseData = std::move(data);
	m_has_response_data = true;
}

} // namespace game
