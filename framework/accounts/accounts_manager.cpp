#include "framework/accounts/accounts_manager.h"

#include "engine/values/format.h"
#include "framework/accounts/qv_account_login.h"
#include "framework/accounts/qv_account_logout.h"
#include "framework/accounts/qv_account_sessions.h"
#include "framework/accounts/qv_account_settings.h"
#include "framework/accounts/user_ids.h"
#include "framework/runtime/lifecycle/main_thread_dispatcher.h"
#include "framework/social/social_manager.h"

#include <utility>

namespace hadrix {

// ---- Listeners that only pass a result on

static void on_login_listener(ServerErrorCode code, const std::string& message, AccountPtr)
{
	if (code != ServerErrorCode::None) AccountsManager::on_login_failed_event(code, message);
}

static void on_user_exists_listener(AccountPtr account)
{
	AccountsManager::renew_session_tokens_then_login(account);
}

static void on_logout_listener(ServerErrorCode, const std::string&, AccountPtr)
{
	AccountsManager::on_logout_event();
}

static void on_session_started_listener(ServerErrorCode, const std::string&, AccountPtr account)
{
	AccountsManager::on_login_complete_event(account);
}

static void on_account_exists_listener(ServerErrorCode code, const std::string&,
                                       const std::string& suggestion)
{
	AccountsManager::on_username_is_available_event(code == ServerErrorCode::None, suggestion);
}

static void on_display_name_change_listener(ServerErrorCode code, const std::string& name)
{
	AccountsManager::on_display_name_changed_event(code, name);
}

// ---- Start-up

void AccountsManager::initialize()
{
	if (m_is_initialized) return;
	add_request_listeners();
	account_main = QVAccount::Instance();
	account_main->SaveToPrefs = true;
	QVAccountLogin::Instance().initialize(account_main); // also makes the client's keys if none are stored

	SocialManager::on_all_logins_resolved_event.add<&AccountsManager::on_all_logins_resolved_listener>(this);
	SocialManager::on_sessions_renewed_event.add<&AccountsManager::on_sessions_renewed_listener>(this);
	SocialManager::Instance().initialize();
	StatusReport::subscribe(StatusReport::provider<&AccountsManager::on_request_status_listener>(this));
	m_is_initialized = true;
}

void AccountsManager::add_request_listeners()
{
	QVAccountLogin::on_qv_account_login_event.add<&on_login_listener>();
	QVAccountLogin::on_create_user_exists_fail_event.add<&on_user_exists_listener>();
	QVAccountLogout::on_qv_account_logout_event.add<&on_logout_listener>();
	QVAccountSessions::on_cypher_keys_sent_event.add<&AccountsManager::on_cypher_keys_sent_listener>(this);
	QVAccountSessions::on_session_started_event.add<&on_session_started_listener>();
	QVAccountSettings::on_account_exists_event.add<&on_account_exists_listener>();
	QVAccountSettings::on_display_name_change_event.add<&on_display_name_change_listener>();
	QVAccountSettings::on_accounts_check_event.add<&AccountsManager::on_accounts_check_listener>(this);
	// Last, so that the record is saved before the session start is requested.
	QVAccountSessions::on_cypher_keys_sent_event.add<&QVAccountSessions::start_session_chain_listener>();
}

// ---- The login chain

void AccountsManager::on_all_logins_resolved_listener()
{
	if (account_main->SessionToken().empty())
		login_with_credentials(account_main);
	else
		on_login_complete_event(account_main);
}

void AccountsManager::login_with_credentials(const AccountPtr& account)
{
	if (!account->QVID.empty()) return QVAccountLogin::Instance().login_qv_account(account);
	if (account->QVUsername.empty()) account->QVUsername = UserIDs::get_user_id(UserIDType::PlayerID);
	if (account->QVPasswordHash.empty())
		account->QVPasswordHash = QVAccount::generate_password_hash(account->QVUsername);
	QVAccountLogin::Instance().create_qv_account(account);
}

void AccountsManager::renew_session_tokens_then_login(const AccountPtr& account)
{
	s_on_session_renew_action = SessionRenewAction::Login;
	s_on_session_renew_account = account;
	SocialManager::Instance().renew_all_session_tokens();
}

void AccountsManager::on_sessions_renewed_listener()
{
	if (m_is_sync_mode)
		run_session_renew_action();
	else
		MainThreadDispatcher::call_on_main(&run_session_renew_action);
}

// The record is null if the renewal was not started by renew_session_tokens_then_login().
void AccountsManager::run_session_renew_action()
{
	const AccountPtr account = std::move(s_on_session_renew_account);
	if (account && s_on_session_renew_action == SessionRenewAction::Login)
		QVAccountLogin::Instance().login_qv_account(account);
}

void AccountsManager::on_cypher_keys_sent_listener(ErrorCode code, const std::string& message,
                                                   AccountPtr account)
{
	if (code != ErrorCode::None) on_login_failed_event(code, message);
	account_main->set(*account);
	if (account_main->SaveToPrefs) account_main->save();
}

void AccountsManager::on_accounts_check_listener(ErrorCode code, const std::string&,
                                                 const std::vector<AccountPtr>& accounts)
{
	if (code == ErrorCode::None)
		login_with_credentials(account_main);
	else
		on_credential_choice_needed(accounts);
}

// ---- Operations on the main record

void AccountsManager::logout()
{
	if (account_main) QVAccountLogout::Instance().logout_qv_account(account_main);
}

void AccountsManager::renew_token()
{
	if (account_main) QVAccountSessions::Instance().renew_token(account_main);
}

void AccountsManager::set_display_name(const std::string& name)
{
	if (account_main) QVAccountSettings::Instance().set_display_name(account_main, name);
}

void AccountsManager::check_if_username_is_available(const std::string& username)
{
	if (account_main) QVAccountSettings::Instance().check_username(account_main, username);
}

StatusReport::Status AccountsManager::on_request_status_listener()
{
	const char* const token = QVSessionToken().empty() ? "(none)" : "(hidden)";
	return {"Hadrix",
	        "AccountsManager",
	        engine::format("\tIsLoggedIn {0}\n\tQVSessionToken {1}\n\tQVDisplayName {2}\n", IsLoggedIn(),
	                       token, QVDisplayName()),
	        {}};
}

} // namespace hadrix
