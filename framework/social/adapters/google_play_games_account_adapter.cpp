#include "framework/social/adapters/google_play_games_account_adapter.h"

#include "framework/runtime/text/mini_json_extensions.h"
#include "framework/social/adapters/qv_google_play_games_friend.h"
#include "framework/social/adapters/qv_google_play_games_manager.h"

#include <utility>

namespace hadrix {

using Manager = QVGooglePlayGamesManager;
using platform::PlayGamesClient;

static std::string of_current_user(std::string QVGooglePlayGamesFriend::* field)
{
	const Manager::User& user = Manager::Instance().CurrentUser();
	return user ? *user.*field : std::string();
}

static std::string json_of(const char* key, const std::string& value)
{
	return MiniJsonExtensions::to_json(engine::ValueMap{{key, value}}).value();
}

bool GooglePlayGamesAccountAdapter::IsLoggedIn() const { return Manager::Instance().IsLoggedIn(); }

std::string GooglePlayGamesAccountAdapter::UserID() const
{
	return of_current_user(&QVGooglePlayGamesFriend::Id);
}

std::string GooglePlayGamesAccountAdapter::Username() const
{
	return of_current_user(&QVGooglePlayGamesFriend::UserName);
}

std::string GooglePlayGamesAccountAdapter::DisplayName() const
{
	return of_current_user(&QVGooglePlayGamesFriend::DisplayName);
}

void GooglePlayGamesAccountAdapter::initialize()
{
	if (std::exchange(m_is_initialized, true)) return;
	set_IsAttemptingLogin(false);
	Manager::on_login_complete_event.add<&Self::on_login_complete_listener>(this);
	Manager::on_login_failed_event.add<&Self::on_login_failed_listener>(this);
	Manager::on_logout_complete_event.add<&Self::on_logout_complete_listener>(this);
	Manager::Instance().initialize(/*auto_sign_in=*/false, /*enable_cloud_save=*/false,
	                               /*enable_logging=*/false, /*use_oauth=*/false);
}

void GooglePlayGamesAccountAdapter::take_id_token()
{
	m_auth_data = json_of(ID_TOKEN_KEY, PlayGamesClient::instance().get_id_token());
}

void GooglePlayGamesAccountAdapter::fetch_auth_code(void (Self::*then)(bool))
{
	PlayGamesClient::instance().get_another_server_auth_code(
	    /*reauthenticate=*/true, [self = engine::Ref(this), then](const std::string& code) {
		    if (!self) return;
		    self->m_auth_data = code.empty() ? INVALID_AUTH_CODE : json_of(AUTH_CODE_KEY, code);
		    (*self.*then)(!code.empty());
	    });
}

void GooglePlayGamesAccountAdapter::login()
{
	set_IsAttemptingLogin(true);
	if (IsLoggedIn())
		on_login_complete_listener();
	else
		Manager::Instance().login(/*is_silent=*/false);
}

void GooglePlayGamesAccountAdapter::on_login_complete_listener()
{
	if (Manager::Instance().UsesIdToken()) {
		take_id_token();
		return report_login();
	}
	m_auth_data.clear();
	fetch_auth_code(&Self::on_login_code_received);
}

void GooglePlayGamesAccountAdapter::on_login_code_received(bool has_code)
{
	if (!has_code)
		report_login(ErrorCode::ClientInvalidData, "Invalid Auth Code");
	else if (!Manager::Instance().CurrentUser())
		report_login(ErrorCode::ClientMissingData, "User object empty");
	else
		report_login();
}

void GooglePlayGamesAccountAdapter::on_login_failed_listener()
{
	report_login(ErrorCode::ClientSocialLoginFailed, "GooglePlayGames login failed");
}

void GooglePlayGamesAccountAdapter::logout()
{
	if (IsLoggedIn())
		Manager::Instance().logout();
	else
		report_logout();
}

void GooglePlayGamesAccountAdapter::renew_session_token()
{
	if (IsRenewingSession()) return;
	if (Manager::Instance().UsesIdToken()) {
		take_id_token();
		return OnRenewSessionTokenEvent(this);
	}
	set_IsRenewingSession(true);
	m_auth_data = INVALID_AUTH_CODE;
	fetch_auth_code(&Self::on_renewal_code_received);
}

// A renewal has no error: without a code the token stays "Invalid", which the server refuses.
void GooglePlayGamesAccountAdapter::on_renewal_code_received(bool)
{
	set_IsRenewingSession(false);
	OnRenewSessionTokenEvent(this);
}

} // namespace hadrix
