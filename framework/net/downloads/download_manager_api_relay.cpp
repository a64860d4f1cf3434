/*
 * Sends one request to the download manager's service and turns the reply into the relay's result.
 * send() clears what an earlier call left, takes the static connection, puts the version and the
 * nonce on it and posts the stored map. The reply goes through process_server_response(), which
 * flattens a nested error for read_result() and then raises the finished event. Without a
 * connection, send() raises that event itself, so a listener hears the end either way.
 */
#include "framework/net/downloads/download_manager_api_relay.h"

#include "framework/net/calls/dispatch_qv_server.h"
#include "framework/net/calls/network_environment_manager.h"
#include "framework/services/session/network_state_manager.h"

#include <utility>

namespace hadrix {

DownloadManagerApiRelay::DownloadManagerApiRelay(SharedMap server_post_data)
    : m_server_post_data(server_post_data ? std::move(server_post_data) : share({}))
{
	if (!m_server_post_data->contains(KEY_ACTION)) m_server_post_data->set(KEY_ACTION, DEFAULT_ACTION);
}

Dispatch* DownloadManagerApiRelay::get_dispatch()
{
	// The address and the connection are each kept once found, while an empty or null one is
	// looked up again on the next call.
	if (s_target_url.empty()) s_target_url = NetworkEnvironmentManager::get_current_url("DownloadManager");
	if (!s_dispatch) s_dispatch = Dispatch::connect(s_target_url);
	return s_dispatch.get();
}

void DownloadManagerApiRelay::set_dispatch_controls(Dispatch& dispatch) const
{
	dispatch.set_control(DispatchQVServer::QV_SERVER_CALL_SYSTEM_VERSION_KEY, QVServerCall::SYSTEM_VERSION);
	if (!Nonce.empty()) dispatch.set_control(DispatchQVServer::QV_SERVER_CALL_SECURE_CALL_NONCE_KEY, Nonce);
}

void DownloadManagerApiRelay::send()
{
	on_message_sent_event();
	ResponseData.clear();
	Dispatch* const dispatch = get_dispatch();
	if (!dispatch) return invoke_on_call_finished_event();
	set_dispatch_controls(*dispatch);
	send_through(*dispatch, m_server_post_data);
}

void DownloadManagerApiRelay::process_server_response(const engine::ValueMap& result)
{
	NetworkStateManager::DebugConnectedState.reset();
	on_message_received_event();

	// The code and message of an "err" object replace those of the result, and a missing message is empty.
	engine::ValueMap flat = result;
	if (const engine::Value error = flat[KEY_ERROR]; error.kind() == engine::Value::Map) {
		flat[KEY_ERROR_CODE] = error[KEY_ERROR_CODE];
		flat[KEY_ERROR_MSG] = error[KEY_ERROR_MSG];
	}
	if (!flat.contains(KEY_ERROR_MSG)) flat[KEY_ERROR_MSG] = "";
	read_result(flat);
	invoke_on_call_finished_event();
}

} // namespace hadrix
