#include "framework/social/adapters/game_center_account_adapter.h"

#include "framework/runtime/device/platforms.h"
#include "framework/social/adapters/qv_game_center_manager.h"

#include <utility>

namespace hadrix {

bool GameCenterAccountAdapter::IsLoggedIn() const { return QVGameCenterManager::IsLoggedIn(); }
std::string GameCenterAccountAdapter::UserID() const { return QVGameCenterManager::UserID(); }
std::string GameCenterAccountAdapter::DisplayName() const { return QVGameCenterManager::UserName(); }
std::string GameCenterAccountAdapter::SessionToken() const { return QVGameCenterManager::SessionToken(); }

void GameCenterAccountAdapter::initialize()
{
	if (std::exchange(m_is_initialized, true)) return;
	set_IsAttemptingLogin(false);
	QVGameCenterManager::on_login_complete_event.add<&Self::on_login_complete_listener>(this);
	QVGameCenterManager::on_login_failed_event.add<&Self::on_login_failed_listener>(this);
	QVGameCenterManager::on_logout_complete_event.add<&Self::on_logout_complete_listener>(this);
	QVGameCenterManager::initialize(/*auto_sign_in=*/false);
}

void GameCenterAccountAdapter::login()
{
	set_IsAttemptingLogin(true);
	if (IsLoggedIn())
		report_login();
	else
		QVGameCenterManager::login();
}

void GameCenterAccountAdapter::on_login_failed_listener()
{
	if (Platforms::IsiOS())
		report_login(ErrorCode::ClientSocialLoginFailed, "GameCenter login failed");
	else
		report_login(ErrorCode::ClientNotAllowed, "GameCenter only supported on iOS");
}

void GameCenterAccountAdapter::logout()
{
	if (IsLoggedIn())
		QVGameCenterManager::logout();
	else
		report_logout();
}

void GameCenterAccountAdapter::renew_session_token()
{
	set_IsRenewingSession(false);
	OnRenewSessionTokenEvent(this);
}

} // namespace hadrix
