// Repairs the session after a request failed for its token, then sends that request again.
#pragma once

#include "framework/accounts/qv_account.h"
#include "framework/net/calls/server_error_code.h"

#include <memory>
#include <string>

namespace hadrix {

class EndpointsRelay;

// The relay always finishes once more: with the reply to the second send, or with the repair's final error.
// Only one repair runs at a time; a new one ends the running one with its final error.
class QVFixTokenThenResend {
public:
	using Relay = std::shared_ptr<EndpointsRelay>;

	static void renew(const AccountPtr& account, const Relay& relay);   // final error: ClientTokenExpired
	static void relogin(const AccountPtr& account, const Relay& relay); // final error: ClientTokenInvalid

private:
	using ErrorCode = ServerErrorCode;

	static void begin(const Relay& relay, ErrorCode final_error);
	static void end(bool is_repaired);
	static void on_keys_sent_listener(ErrorCode code, const std::string& message, AccountPtr account);
	static void on_failure_listener(ErrorCode code, const std::string& message, AccountPtr account);

	static inline std::unique_ptr<QVFixTokenThenResend> s_active_instance;

	Relay m_relay;
	ErrorCode m_final_error = ErrorCode::ClientTokenExpired;
};

} // namespace hadrix
