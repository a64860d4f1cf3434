#include "framework/accounts/qv_account_sessions.h"

#include "framework/net/calls/big_endian.h"
#include "framework/net/calls/data_encryptor.h"
#include "framework/net/calls/message_auth.h"
#include "framework/services/metrics/metrics_keys.h"

#include <optional>

namespace hadrix {

QVAccountSessions& QVAccountSessions::Instance()
{
	static QVAccountSessions s_instance;
	return s_instance;
}

// The block holds the length of the AES key, the AES key and the HMAC key. Returns nullopt if the server's
// key is missing or too short for it.
static std::optional<std::string> encrypted_key_block()
{
	const std::string& aes_key = DataEncryptor::AesKey();
	const std::string block = to_big_endian(uint32_t(aes_key.size())) + aes_key + MessageAuth::SigningKey();
	return DataEncryptor::ServerRSA ? DataEncryptor::ServerRSA->encrypt(block) : std::nullopt;
}

void QVAccountSessions::send_session_cypher_keys(const AccountPtr& account)
{
	if (!account->IsLoggedIn()) return;
	const std::optional<std::string> keys = encrypted_key_block();
	if (!keys)
		return on_cypher_keys_sent_event(ErrorCode::ClientInvalidData, "Failed to process cypher keys.",
		                                 account);
	send({.body = {{KEY_ACTION, ACTION_SESSION_KEYS},
	               {KEY_SESSION_TOKEN, account->SessionToken()},
	               {KEY_ENCRYPTION_KEYS, engine::to_hex(*keys, /*is_upper_case=*/true)}}},
	     [account](const Result& reply) { on_cypher_keys_sent_event(reply.code, reply.message, account); });
}

void QVAccountSessions::start_session(const AccountPtr& account)
{
	if (!account->IsLoggedIn())
		return on_session_started_event(ErrorCode::ClientNotAllowed, "user is not logged in.", account);
	send({.body = {{KEY_ACTION, ACTION_SESSION_START},
	               {KEY_SESSION_TOKEN, account->SessionToken()},
	               {KEY_QV_ID, account->QVID}},
	      .is_encrypted = true},
	     [account](const Result& reply) { on_session_started_event(reply.code, reply.message, account); });
}

void QVAccountSessions::start_session_chain_listener(ErrorCode code, const std::string&, AccountPtr account)
{
	if (code == ErrorCode::None) Instance().start_session(account);
}

void QVAccountSessions::renew_token(const AccountPtr& account)
{
	if (account->RenewTokenPending) return;
	account->RenewTokenPending = true;
	on_account_renew_token_started_event();
	const std::string old_token = account->SessionToken();
	account->set_SessionToken("");
	DataEncryptor::clear_server_keys();
	send({.body = {{KEY_ACTION, ACTION_ACCOUNT_RENEW_TOKEN},
	               {KEY_SESSION_TOKEN, old_token},
	               {KEY_QV_ID, account->QVID}}},
	     [this, account](const Result& reply) {
		     const Result result = reply.is_ok() ? take_renewed_token(account, reply) : reply;
		     account->RenewTokenPending = false;
		     on_account_renew_token_finished_event(result.code, result.message, account);
		     track_result(MetricsKeysAccountsManager::EVENT_RENEW_TOKEN, result);
	     });
}

AccountRequests::Result QVAccountSessions::take_renewed_token(const AccountPtr& account, const Result& reply)
{
	const std::string token = reply.text(KEY_SESSION_TOKEN);
	if (token.empty()) return {ErrorCode::ClientMissingData, "Session Token missing"};
	if (const Result key = take_server_key(reply); !key.is_ok()) return key;
	account->set_SessionToken(token);
	account->save();
	send_session_cypher_keys(account);
	return {};
}

} // namespace hadrix
