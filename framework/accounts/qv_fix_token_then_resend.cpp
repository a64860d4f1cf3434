/*
 * Repairs one session at a time for a request that failed on its token. renew() and relogin() park
 * the request's relay in s_active_instance, subscribe to the session events and start the account
 * work; the listeners bring control back to end(). A failed step ends the repair at once, while a
 * successful one leaves it waiting for the key exchange, whose result alone can lead to a resend.
 */
#include "framework/accounts/qv_fix_token_then_resend.h"

#include "framework/accounts/accounts_manager.h"
#include "framework/accounts/qv_account_login.h"
#include "framework/accounts/qv_account_sessions.h"
#include "framework/net/calls/endpoints_relay.h"

#include <utility>

namespace hadrix {

void QVFixTokenThenResend::renew(const AccountPtr& account, const Relay& relay)
{
	// Must come before the subscription below: ending a running repair removes on_failure_listener
	// from its events, which would drop the new subscription too.
	begin(relay, ErrorCode::ClientTokenExpired);
	QVAccountSessions::on_account_renew_token_finished_event.add<&on_failure_listener>();
	QVAccountSessions::Instance().renew_token(account);
}

void QVFixTokenThenResend::relogin(const AccountPtr& account, const Relay& relay)
{
	begin(relay, ErrorCode::ClientTokenInvalid);
	QVAccountLogin::on_qv_account_login_event.add<&on_failure_listener>();
	account->set_SessionToken("");
	AccountsManager::renew_session_tokens_then_login(account);
}

void QVFixTokenThenResend::begin(const Relay& relay, ErrorCode final_error)
{
	while (s_active_instance) end(/*is_repaired=*/false); // a listener of the ended request may start another
	s_active_instance = std::make_unique<QVFixTokenThenResend>();
	s_active_instance->m_relay = relay;
	s_active_instance->m_final_error = final_error;
	QVAccountSessions::on_cypher_keys_sent_event.add<&on_keys_sent_listener>();
}

// A successful renewal or login is followed by the key exchange, which decides.
void QVFixTokenThenResend::on_failure_listener(ErrorCode code, const std::string&, AccountPtr)
{
	if (code != ErrorCode::None) end(/*is_repaired=*/false);
}

void QVFixTokenThenResend::on_keys_sent_listener(ErrorCode code, const std::string&, AccountPtr)
{
	end(code == ErrorCode::None);
}

void QVFixTokenThenResend::end(bool is_repaired)
{
	// Emptied before the relay is called, so that its listeners can start another repair and a
	// further end() finds nothing to do. The local pointer keeps the relay alive meanwhile.
	const std::unique_ptr<QVFixTokenThenResend> repair = std::move(s_active_instance);
	if (!repair) return;
	QVAccountSessions::on_cypher_keys_sent_event.remove<&on_keys_sent_listener>();
	QVAccountSessions::on_account_renew_token_finished_event.remove<&on_failure_listener>();
	QVAccountLogin::on_qv_account_login_event.remove<&on_failure_listener>();
	if (is_repaired) return repair->m_relay->send();
	repair->m_relay->ResponseErrorCode = repair->m_final_error;
	repair->m_relay->invoke_on_call_finished_event();
}

} // namespace hadrix
