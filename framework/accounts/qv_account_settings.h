// The requests for the display name, for a free user name, and for comparing the social sign-ins with the
// account.
#pragma once

#include "framework/accounts/account_requests.h"

#include <vector>

namespace hadrix {

class QVAccountSettings : public AccountRequests {
public:
	static inline engine::Event<ErrorCode, const std::string& /*display name*/> on_display_name_change_event;
	static inline engine::Event<ErrorCode, const std::string& /*message*/, const std::string& /*suggestion*/>
	    on_account_exists_event;
	// The list is always empty: the server's entries are not turned into records.
	static inline engine::Event<ErrorCode, const std::string& /*message*/, const std::vector<AccountPtr>&>
	    on_accounts_check_event;

	static QVAccountSettings& Instance();

	void set_display_name(const AccountPtr& account, const std::string& name);
	// Reports None if the name is free, and ClientUserExists with a suggestion if it is taken.
	void check_username(const AccountPtr& account, const std::string& username);
	void perform_accounts_check(const AccountPtr& account);

private:
	static void finish_display_name(const AccountPtr& account, const Result& result);
	static void finish_username_check(const Result& reply);
	static Result check_linked_accounts(const Result& reply);
};

} // namespace hadrix
