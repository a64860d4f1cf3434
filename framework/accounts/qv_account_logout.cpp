#include "framework/accounts/qv_account_logout.h"

#include "framework/services/metrics/metrics_keys.h"

namespace hadrix {

QVAccountLogout& QVAccountLogout::Instance()
{
	static QVAccountLogout s_instance;
	return s_instance;
}

void QVAccountLogout::logout_qv_account(const AccountPtr& account)
{
	if (!account->IsLoggedIn()) return finish(account, {ErrorCode::ClientNotAllowed});
	send({.body = {{KEY_ACTION, "account/logout"}, {KEY_SESSION_TOKEN, account->SessionToken()}}},
	     [account](const Result& reply) { finish(account, reply); });
}

void QVAccountLogout::finish(const AccountPtr& account, const Result& result)
{
	account->clear_login_credentials();
	on_qv_account_logout_event(result.code, result.message, account);
	track_result(MetricsKeysAccountsManager::EVENT_LOGOUT, result);
}

} // namespace hadrix
