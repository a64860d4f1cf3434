// What the account request classes share: sending, checking the reply, canned replies and metrics.
#pragma once

#include "engine/core/event.h"
#include "engine/core/function.h"
#include "engine/values/value.h"
#include "framework/accounts/qv_account.h"
#include "framework/net/calls/server_error_code.h"

#include <deque>
#include <string>
#include <string_view>

namespace hadrix {

// Every operation of a request class ends in one event, which may be raised inside the call. Each request
// keeps its own record, so requests may overlap.
class AccountRequests {
public:
	using ErrorCode = ServerErrorCode;
	using AccountEvent = engine::Event<ErrorCode, const std::string& /*message*/, AccountPtr>;

	static constexpr const char* KEY_ACTION = "action";
	static constexpr const char* KEY_DISPLAY_NAME = "player_name";
	static constexpr const char* KEY_INSTALL_ID = "install_id";
	static constexpr const char* KEY_PASSWORD_HASH = "password_hash";
	static constexpr const char* KEY_PUBLIC_KEY = "public_key";
	static constexpr const char* KEY_QV_ID = "qv_id";
	static constexpr const char* KEY_SESSION_TOKEN = "session_token";
	static constexpr const char* KEY_SUGGESTED_USERNAME = "suggested";
	static constexpr const char* KEY_USERNAME = "username";

	// Queues a result dictionary ("code", "msg", "data"). The next request of this class processes it
	// immediately and sends nothing.
	void set_unit_test_response(engine::ValueMap response);
	void set_unit_test_response(std::string_view json);

protected:
	struct Result {
		ErrorCode code = ErrorCode::None;
		std::string message = {};
		engine::ValueMap data = {};

		bool is_ok() const { return code == ErrorCode::None; }
		std::string text(std::string_view field) const; // empty if the field is missing or not a string
	};
	struct Request {
		engine::ValueMap body; // the relay adds "install_id"
		bool is_encrypted = false;
		// If set, an expired or invalid token of this record is repaired and the request is sent again: at
		// most once after a renewal and once after a new login.
		AccountPtr repair_for = nullptr;
	};

	// Calls on_result once.
	void send(Request request, std::function<void(const Result&)> on_result);
	// Installs the reply's "public_key" as the server's key.
	static Result take_server_key(const Result& reply);
	static void track_result(const char* event_name, const Result& result, engine::ValueMap details = {});

private:
	std::deque<engine::ValueMap> m_unit_test_response;
};

} // namespace hadrix
