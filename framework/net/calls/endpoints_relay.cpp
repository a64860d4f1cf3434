/*
 * Sends a request to a configured service and keeps its connection, data and encryption flag for
 * the next send. Each send clears the previous response first, then ends in
 * process_server_response() or, without a connection, in an error. Both paths raise the finished
 * event.
 */
#include "framework/net/calls/endpoints_relay.h"

#include "framework/accounts/user_ids.h"
#include "framework/net/calls/dispatch_qv_server.h"
#include "framework/net/calls/network_environment_manager.h"

namespace hadrix {

void EndpointsRelay::send(const std::string& url_key, SharedMap server_data, std::optional<bool> encrypted,
                          const std::optional<engine::ValueMap>& test_response_data)
{
	ResponseErrorCode = ErrorCode::None;
	ResponseErrorMessage.clear();
	ResponseData.clear();
	// The caller's map is kept, not copied, so "install_id" is later written into it.
	if (server_data) m_server_data = std::move(server_data);
	m_is_encrypted = encrypted.value_or(m_is_encrypted);

	// Once a connection exists url_key is ignored; after a failure the next send tries its own
	// key.
	if (!m_dispatch) m_dispatch = Dispatch::connect(NetworkEnvironmentManager::get_current_url(url_key));
	if (!m_dispatch) {
		ResponseErrorCode = ErrorCode::CallFailed;
		ResponseErrorMessage = "EndpointsRelay: send: Failed to create Dispatch connection!";
		// Raised before send() returns, so listeners must be added beforehand.
		return invoke_on_call_finished_event();
	}
	m_dispatch->set_control(DispatchQVServer::QV_SERVER_CALL_SYSTEM_VERSION_KEY,
	                        QVServerCall::SYSTEM_VERSION);
	m_dispatch->set_control(DispatchQVServer::QV_SERVER_CALL_ENCRYPTION_FLAG_KEY, m_is_encrypted);
	m_server_data->set(KEY_INSTALL_ID, UserIDs::get_user_id(UserIDType::InstallID));
	if (test_response_data)
		process_server_response(*test_response_data);
	else
		send_through(*m_dispatch, m_server_data);
}

void EndpointsRelay::process_server_response(const engine::ValueMap& result)
{
	read_result(result);
	invoke_on_call_finished_event();
}

} // namespace hadrix
