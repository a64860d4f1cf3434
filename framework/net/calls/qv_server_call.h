// One request to our API server: signs or encrypts it, sends it, and verifies and decodes the reply.
#pragma once

#include "engine/core/routine.h"
#include "engine/values/value.h"
#include "framework/net/calls/server_error_code.h"
#include "framework/runtime/lifecycle/callbacks.h"

#include <memory>
#include <optional>
#include <string>

namespace hadrix {

class HttpCallRequest;
class HttpCallResponse;
struct NetworkMessage;

// A dictionary that a call shares with its caller, and writes into.
using SharedMap = std::shared_ptr<engine::ValueMap>;
inline SharedMap share(engine::ValueMap map) { return std::make_shared<engine::ValueMap>(std::move(map)); }

// Features use a relay, not this class. Create it with std::make_shared: a connected call keeps itself alive
// until it has finished. It never retries.
class QVServerCall : public std::enable_shared_from_this<QVServerCall> {
public:
	using ErrorCode = ServerErrorCode;

	static constexpr int32_t SYSTEM_VERSION = 2;
	static constexpr const char* KEY_DATA = "data";
	static constexpr const char* KEY_KEY = "key";
	static constexpr const char* KEY_APPID = "appid";
	static constexpr const char* KEY_APP_ID_V2 = "app_id";
	static constexpr const char* KEY_APP_GROUP_ID = "app_group_id";
	static constexpr const char* KEY_REVISION = "revision";
	static constexpr const char* KEY_NONCE = "nonce";
	static constexpr const char* KEY_SERVER_TIME = "server_time";
	static constexpr const char* KEY_DEVICE_TIME = "device_time";
	static constexpr const char* KEY_SESSION_TOKEN = "session_token";
	static constexpr const char* KEY_SUCCESS = "success";
	static constexpr const char* KEY_ERROR = "err";
	static constexpr const char* KEY_ERROR_CODE = "code";
	static constexpr const char* KEY_ERROR_MSG = "msg";
	static constexpr std::string_view KEY_STR_COMMA = ",\"key\"";
	static constexpr std::string_view KEY_STR_NO_COMMA = "\"key\"";
	static constexpr size_t KEY_STR_REMAIN_LEN = 16; // a colon, two quotes and the 13 characters of the hash
	static constexpr const char* QUERY_DELIMITER = "?";
	static constexpr const char* QUERY_PARAM_DELIMITER = "&";
	static constexpr const char* QUERY_PARAM_ASSIGN = "=";
	static constexpr const char* HEADER_ACCEPT = "Accept";
	static constexpr const char* HEADER_CONTENT_TYPE = "Content-Type";
	static constexpr const char* HEADER_AUTH = "Authorization";
	static constexpr const char* TYPE_APP_JSON = "application/json";
	static constexpr const char* TYPE_APP_X_BINARY = "application/x-binary";
	static constexpr float MAX_SESSION_RENEWED_DELAY = 10; // seconds
	static constexpr float SESSION_RENEW_DELAY_CHECK_TIME = 1;
	static constexpr const char* NETWORK_FILE_LOG_NAME = "Hadrix.Network";
	static constexpr const char* SYSTEM_LOG_ID = "QVServerCall";

	static inline std::string SessionToken; // set by the accounts
	// While this is true, an encrypted call without a nonce waits up to ten seconds for the new token.
	static inline bool SessionTokenRenewPending = false;

	// An empty URL selects the default server, and a null dictionary becomes an empty one.
	QVServerCall(const std::string& server_url, SharedMap query_params, SharedMap server_data,
	             bool encrypt_data = false, int32_t system_version = SYSTEM_VERSION,
	             std::string secure_call_nonce = {});

	// Sends the request. It adds "device_time" to the data and the signature's parameters to the query; an
	// encrypted call without a nonce removes "session_token" from the data.
	void connect();

	// Raised once, inside connect() if nothing could be sent. The result holds "success", "code" (an int32_t)
	// and "msg"; after a success also "data" and, if the server sent it, "server_time". Test "success" first:
	// a transfer that got no reply fails with code 0.
	Callbacks<QVServerCall&, const engine::ValueMap&> on_call_finished_event;

	std::string build_query_params() const; // "&a=1&b=2"; the servers expect it without URL encoding
	// Returns the reply without its "key" member, or nullopt if the reply ends inside that member.
	static std::optional<std::string> extract_key(std::string reply);

	void server_call_succeeded(const HttpCallResponse* response);
	void server_call_failed(const HttpCallResponse* response, ErrorCode code);
	void early_fail_server_connect(std::shared_ptr<HttpCallRequest> request, std::string message,
	                               ErrorCode code);

	std::string BaseUrl;
	SharedMap QueryParams;
	SharedMap Data;
	std::string SecureCallNonce; // replaces the session token in the Authorization header
	std::string Action;
	std::string Source;  // the action's first path segment, for the log
	double SendTime = 0; // seconds since the start

private:
	engine::Routine wait_for_session_routine(std::shared_ptr<QVServerCall> keep_alive);
	void add_protocol_fields();
	void set_encrypted_body(HttpCallRequest& request);
	void set_signed_body(HttpCallRequest& request);
	void fail(int32_t code, const std::string& message, const std::string& logged_message);

	NetworkMessage make_log_record(bool is_send) const;
	void log_send() const;
	void log_success(const engine::ValueMap& reply, bool was_encrypted) const;
	void log_failure(const engine::ValueMap& result) const;

	int32_t m_system_version;
	bool m_encrypt_data;
};

} // namespace hadrix
