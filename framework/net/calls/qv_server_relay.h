// The base of the classes that each know one kind of exchange with the server.
#pragma once

#include "framework/net/calls/qv_server_call.h"

namespace hadrix {

class Dispatch;

// Create relays with std::make_shared: one that has sent keeps itself alive until its reply is processed.
//
//	const auto relay = std::make_shared<EndpointsRelay>();
//	relay->on_call_finished_event.add([](QVServerRelay& finished) { ... finished.ResponseData ... });
//	relay->send("AccountsManager", share({{"action", "account/login"}}));
class QVServerRelay : public std::enable_shared_from_this<QVServerRelay> {
public:
	using ErrorCode = QVServerCall::ErrorCode;

	static constexpr const char* KEY_DATA = "data";
	static constexpr const char* DATA_KEY = KEY_DATA;
	static constexpr const char* KEY_SUCCESS = "success";
	static constexpr const char* SUCCESS_KEY = KEY_SUCCESS;
	static constexpr const char* KEY_NONCE = "nonce";
	static constexpr const char* KEY_ERROR_CODE = "code";
	static constexpr const char* KEY_ERROR_MSG = "msg";
	static constexpr const char* ERROR_STR_KEY = "errorstr";
	static constexpr int32_t NUM_GET_NONCE_ATTEMPTS = 3;
	static constexpr const char* CORE_ROUTE_SYSTEM_IDENTIFIER = "CoreServer";
	static constexpr const char* SECURE_ROUTE_SYSTEM_IDENTIFIER = "SecureServer";

	virtual ~QVServerRelay() = default;
	virtual void invoke_on_call_finished_event();
	virtual void send() = 0;
	virtual void process_server_response(const engine::ValueMap& result) = 0;

	// Asks the server for a nonce for a secure action, then calls send() with Nonce set. If every attempt
	// fails, process_server_response() receives ServerMissingNonce instead.
	void get_nonce(const std::string& action);

	Callbacks<QVServerRelay&> on_call_finished_event; // may be raised inside send()
	int32_t NumGetNonceAttemptsAllowed = NUM_GET_NONCE_ATTEMPTS;
	bool RequiresNonce = false;
	std::string Nonce;
	engine::ValueMap ResponseData;
	ErrorCode ResponseErrorCode = ErrorCode::None;
	std::string ResponseErrorMessage;

protected:
	// Sends the data over the connection; the result goes to process_server_response().
	void send_through(Dispatch& dispatch, SharedMap data);
	// Copies the result's "data", "code" and "msg", where present, into the Response fields. A failure with
	// code 0, which means that no reply came, becomes CallFailed.
	void read_result(const engine::ValueMap& result);

private:
	void request_nonce();
	void on_nonce_call_finished(QVServerRelay& relay);
	void get_nonce_failed();

	int32_t m_get_nonce_current_attempts = 0;
	std::string m_action_for_nonce;
};

} // namespace hadrix
