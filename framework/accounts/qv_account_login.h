// The requests that open a session: creating an account, and logging in to one.
#pragma once

#include "framework/accounts/account_requests.h"

namespace hadrix {

// A successful reply fills the record and starts the key exchange, which is still under way when
// on_qv_account_login_event is raised. The record is not saved here.
class QVAccountLogin : public AccountRequests {
public:
	static constexpr const char* ACTION_ACCOUNT_CREATE = "account/create";
	static constexpr const char* ACTION_ACCOUNT_LOGIN = "account/login";
	static constexpr const char* KEY_PLAYER_ID = "player_id";

	static inline AccountEvent on_qv_account_login_event;
	// Raised in place of the login event when a create finds its user name taken.
	static inline engine::Event<AccountPtr> on_create_user_exists_fail_event;

	static QVAccountLogin& Instance();

	void initialize(const AccountPtr& account) { account->load(); }
	void create_qv_account(const AccountPtr& account) { create_or_login(account, /*is_create=*/true); }
	void login_qv_account(const AccountPtr& account) { create_or_login(account, /*is_create=*/false); }

private:
	void create_or_login(const AccountPtr& account, bool is_create);
	static Result create_or_login_parse_response(const AccountPtr& account, const Result& reply);
	static void finish(const AccountPtr& account, bool is_create, const std::string& previous_player_id,
	                   const Result& result);

	std::string m_previous_player_id; // the player id when the last request was built
};

} // namespace hadrix
