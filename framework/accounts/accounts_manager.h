// The player's account on our server.
#pragma once

#include "engine/core/event.h"
#include "framework/accounts/qv_account.h"
#include "framework/net/calls/server_error_code.h"
#include "framework/runtime/diagnostics/status_report.h"
#include "framework/runtime/lifecycle/singleton.h"

#include <string>
#include <vector>

namespace hadrix {

// Once the social sign-ins have resolved, the manager creates the account or logs it in, exchanges the
// session keys and starts the session. A stored session is reused without any request. Nothing is retried,
// and nothing in the game waits for the outcome.
class AccountsManager : public Singleton<AccountsManager>, public engine::Living {
public:
	using ErrorCode = ServerErrorCode;
	static constexpr const char* SYSTEM_LOG_ID = "AccountsManager";
	static constexpr const char* URL_ID = "AccountsManager";

	// Raised when the session start has finished, even if it failed, or when a stored session is reused.
	static inline engine::Event<AccountPtr> on_login_complete_event;
	// Raised when the create, the login or the key exchange failed.
	static inline engine::Event<ErrorCode, const std::string& /*message*/> on_login_failed_event;
	static inline engine::Event<const std::vector<AccountPtr>&> on_credential_choice_needed;
	static inline engine::Event<> on_logout_event;
	static inline engine::Event<bool /*is available*/, const std::string& /*suggestion*/>
	    on_username_is_available_event;
	static inline engine::Event<ErrorCode, const std::string& /*display name*/> on_display_name_changed_event;

	// Loads the account and initializes SocialManager; the caller then starts its login_all(). Makes RSA
	// keys, so call it while loading. Later calls do nothing.
	void initialize();
	bool IsInitialized() const { return m_is_initialized; }
	// If set, the login after a renewal of the social sessions starts at once, not in the next frame.
	bool IsSyncMode() const { return m_is_sync_mode; }
	void set_IsSyncMode(bool is_sync_mode) { m_is_sync_mode = is_sync_mode; }

	// Before initialize() there is no record: these return null, false or an empty string.
	const AccountPtr& Account() const { return account_main; }
	bool IsLoggedIn() const { return account_main && account_main->IsLoggedIn(); }
	std::string QVID() const { return account_main ? account_main->QVID : ""; }
	std::string QVSessionToken() const { return account_main ? account_main->SessionToken() : ""; }
	std::string QVDisplayName() const { return account_main ? account_main->QVDisplayName : ""; }

	// Logs in a record that has an account id, and creates an account for any other.
	void login_with_credentials(const AccountPtr& account);
	static void renew_session_tokens_then_login(const AccountPtr& account);
	// These act on the main record, and do nothing before initialize().
	void logout();
	void renew_token();
	void set_display_name(const std::string& name);
	void check_if_username_is_available(const std::string& username);

private:
	enum class SessionRenewAction { Login };

	void add_request_listeners();
	void on_all_logins_resolved_listener();
	void on_sessions_renewed_listener();
	static void run_session_renew_action();
	void on_cypher_keys_sent_listener(ErrorCode code, const std::string& message, AccountPtr account);
	void on_accounts_check_listener(ErrorCode code, const std::string& message,
	                                const std::vector<AccountPtr>& accounts);
	StatusReport::Status on_request_status_listener();

	static inline SessionRenewAction s_on_session_renew_action = SessionRenewAction::Login;
	static inline AccountPtr s_on_session_renew_account;

	AccountPtr account_main;
	bool m_is_initialized = false;
	bool m_is_sync_mode = false;
};

} // namespace hadrix
