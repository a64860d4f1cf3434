/*
 * Requests a nonce for one named secure action over a connection that the GetNonce objects share.
 * The constructor fixes the request, send() passes it on, and process_server_response() stores the
 * nonce and raises the finished event.
 */
#include "framework/net/calls/get_nonce.h"

#include "framework/accounts/user_ids.h"
#include "framework/net/calls/dispatch_qv_server.h"
#include "framework/net/calls/network_environment_manager.h"

namespace hadrix {

GetNonce::GetNonce(const std::string& secure_action)
    : m_server_data(share({{KEY_INSTALL_ID, UserIDs::get_user_id(UserIDType::InstallID)},
                           {KEY_SESSION_TOKEN, QVServerCall::SessionToken},
                           {KEY_QV_ID, UserIDs::get_user_id(UserIDType::QVID)},
                           {KEY_ACTION, ACTION},
                           {KEY_SECURE_ACTION, secure_action}}))
{}

const std::string& GetNonce::get_url()
{
	// The address is looked up again only while it is empty. Once found, it and the result of
	// connecting are kept for later objects.
	if (s_url.empty()) {
		s_url = NetworkEnvironmentManager::get_current_url(CORE_ROUTE_SYSTEM_IDENTIFIER);
		s_dispatch = Dispatch::connect(s_url);
	}
	return s_url;
}

Dispatch* GetNonce::get_dispatch()
{
	get_url();
	return s_dispatch.get();
}

void GetNonce::set_dispatch_controls(Dispatch& dispatch)
{
	dispatch.set_control(DispatchQVServer::QV_SERVER_CALL_SYSTEM_VERSION_KEY, QVServerCall::SYSTEM_VERSION);
	dispatch.set_control(DispatchQVServer::QV_SERVER_CALL_ENCRYPTION_FLAG_KEY, true);
}

void GetNonce::send()
{
	Dispatch* const dispatch = get_dispatch();
	if (!dispatch) return invoke_on_call_finished_event();
	// The copy stays intact if a listener clears or replaces UnitTestResponseData.
	if (UnitTestResponseData) return process_server_response(engine::ValueMap(*UnitTestResponseData));
	set_dispatch_controls(*dispatch);
	send_through(*dispatch, m_server_data);
}

void GetNonce::process_server_response(const engine::ValueMap& result)
{
	ResponseData.clear();
	ResponseErrorCode = ErrorCode::None;
	read_result(result);
	// The success flag is read from the result itself, the nonce from ResponseData, so
	// read_result() must run first. Success without a nonce leaves Nonce empty.
	const engine::Value* const success = result.find(KEY_SUCCESS);
	if (success && success->get_or(false)) {
		const engine::Value* const nonce = ResponseData.find(KEY_NONCE);
		Nonce = nonce ? nonce->get_or(std::string()) : std::string();
	} else {
		// Replaces any code and message that read_result() may have set.
		ResponseErrorCode = ErrorCode::UnknownError;
		ResponseErrorMessage = "Unknown Error";
	}
	invoke_on_call_finished_event();
}

} // namespace hadrix
