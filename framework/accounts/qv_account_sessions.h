// The requests that set up a session: the key exchange, the session start and the token renewal.
#pragma once

#include "framework/accounts/account_requests.h"

namespace hadrix {

class QVAccountSessions : public AccountRequests {
public:
	static constexpr const char* ACTION_SESSION_KEYS = "session/keys";
	static constexpr const char* ACTION_SESSION_START = "session/start";
	static constexpr const char* ACTION_ACCOUNT_RENEW_TOKEN = "account/token_renew";
	static constexpr const char* KEY_ENCRYPTION_KEYS = "keys";

	static inline AccountEvent on_cypher_keys_sent_event;
	static inline AccountEvent on_session_started_event;
	static inline engine::Event<> on_account_renew_token_started_event;
	static inline AccountEvent on_account_renew_token_finished_event;

	static QVAccountSessions& Instance();

	// Sends the AES and HMAC keys under the server's RSA key. Raises no event if the record is logged out.
	void send_session_cypher_keys(const AccountPtr& account);
	void start_session(const AccountPtr& account);
	// For on_cypher_keys_sent_event: starts the session after a successful key exchange.
	static void start_session_chain_listener(ErrorCode code, const std::string& message, AccountPtr account);
	// Replaces the token and exchanges the keys again. Does nothing while a renewal is pending. A failure
	// leaves the record without a token.
	void renew_token(const AccountPtr& account);

private:
	Result take_renewed_token(const AccountPtr& account, const Result& reply);
};

} // namespace hadrix
