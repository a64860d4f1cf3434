// The request that ends a session.
#pragma once

#include "framework/accounts/account_requests.h"

namespace hadrix {

class QVAccountLogout : public AccountRequests {
public:
	static inline AccountEvent on_qv_account_logout_event;

	static QVAccountLogout& Instance();

	// Clears the record's credentials whatever the server answers.
	void logout_qv_account(const AccountPtr& account);

private:
	static void finish(const AccountPtr& account, const Result& result);
};

} // namespace hadrix
