#include "framework/accounts/qv_account_login.h"

#include "framework/accounts/qv_account_sessions.h"
#include "framework/accounts/user_ids.h"
#include "framework/net/calls/data_encryptor.h"
#include "framework/services/metrics/metrics_keys.h"
#include "framework/social/social_adapter_config.h"

#include <utility>

namespace hadrix {

QVAccountLogin& QVAccountLogin::Instance()
{
	static QVAccountLogin s_instance;
	return s_instance;
}

void QVAccountLogin::create_or_login(const AccountPtr& account, bool is_create)
{
	if (account->IsLoggedIn())
		return finish(account, is_create, m_previous_player_id,
		              {ErrorCode::ClientNotAllowed, "User is already logged in."});

	m_previous_player_id = UserIDs::get_user_id(UserIDType::PlayerID);
	engine::ValueMap body{{KEY_ACTION, is_create ? ACTION_ACCOUNT_CREATE : ACTION_ACCOUNT_LOGIN},
	                      {KEY_PUBLIC_KEY, DataEncryptor::get_client_public_key()},
	                      {KEY_USERNAME, account->QVUsername},
	                      {KEY_PASSWORD_HASH, account->QVPasswordHash},
	                      {KEY_INSTALL_ID, UserIDs::get_user_id(UserIDType::InstallID)},
	                      {KEY_PLAYER_ID, m_previous_player_id}};
	for (const auto& adapter : SocialAdapterConfig::get_logged_in_social_services()) {
		body.set(adapter->server_id_key(), adapter->UserID());
		body.set(adapter->server_token_key(), adapter->SessionToken());
	}
	send({std::move(body)}, [account, is_create, previous_id = m_previous_player_id](const Result& reply) {
		finish(account, is_create, previous_id,
		       reply.is_ok() ? create_or_login_parse_response(account, reply) : reply);
	});
}

AccountRequests::Result QVAccountLogin::create_or_login_parse_response(const AccountPtr& account,
                                                                       const Result& reply)
{
	if (reply.data.empty()) return {ErrorCode::ClientMissingData, "ResponseData missing"};
	if (reply.data.contains(KEY_SUGGESTED_USERNAME))
		return {ErrorCode::ServerUserExists, "Server suggested username because given one already exists"};
	if (reply.text(KEY_QV_ID).empty()) return {ErrorCode::ClientMissingData, "Missing UserId"};
	if (reply.text(KEY_SESSION_TOKEN).empty()) return {ErrorCode::ClientMissingData, "Missing SessionToken"};
	if (const Result key = take_server_key(reply); !key.is_ok()) return key;

	account->QVID = reply.text(KEY_QV_ID);
	account->set_SessionToken(reply.text(KEY_SESSION_TOKEN));
	account->QVDisplayName = reply.text(KEY_DISPLAY_NAME);
	UserIDs::set_user_id(UserIDType::PlayerID, reply.text(KEY_PLAYER_ID));
	if (const std::string username = reply.text(KEY_USERNAME); !username.empty())
		account->QVUsername = username;
	account->QVPasswordHash = QVAccount::generate_password_hash(account->QVUsername);
	for (const auto& adapter : SocialAdapterConfig::get_logged_in_social_services())
		account->link_social_account(adapter->AdapterID(), adapter->UserID());
	QVAccountSessions::Instance().send_session_cypher_keys(account);
	return {};
}

void QVAccountLogin::finish(const AccountPtr& account, bool is_create, const std::string& previous_player_id,
                            const Result& result)
{
	using Keys = MetricsKeysAccountsManager;
	if (is_create && result.code == ErrorCode::ServerUserExists)
		return on_create_user_exists_fail_event(account);
	track_result(is_create ? Keys::EVENT_CREATE : Keys::EVENT_LOGIN, result,
	             {{Keys::JSON_PARAM_PREVIOUS_ID, previous_player_id},
	              {Keys::JSON_PARAM_CURRENT_ID, UserIDs::get_user_id(UserIDType::PlayerID)}});
	on_qv_account_login_event(result.code, result.message, account);
}

} // namespace hadrix
