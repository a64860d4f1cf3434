/*
 * Words the base confirmation popup as a sign-out question for the current platform, with logout
 * as the callback for confirming.
 */
#include "game/social/ui/popup_game_social.h"

#include "engine/content/texts.h"
#include "framework/runtime/device/platforms.h"
#include "game/enums/ui_source.h"
#include "game/social/game_social_manager.h"

namespace game {

using engine::Texts;

void PopupGameSocial::show(const Arguments& arguments)
{
	if (arguments.empty()) return;
	// Any platform other than iOS gets the Google Play texts.
	constexpr bool IS_IOS = hadrix::Platforms::IsiOS();
	// The caller's arguments travel as one nested element after the title, the message and the
	// callback, which is why an empty list is turned away above.
	PopupConfirmation::show({Texts::get(IS_IOS ? "TITLE_GAME_CENTER" : "TITLE_GOOGLE_PLAY"),
	                         Texts::get(IS_IOS ? "MESSAGE_LOGOUT_GAME_CENTER" : "MESSAGE_LOGOUT_GOOGLE_PLAY"),
	                         engine::Callback([this] { logout(); }), arguments});
}

void PopupGameSocial::logout()
{
	GameSocialManager::logout();
	dismiss(UISource::PopupGameSocialButtonSignOut);
}

void PopupGameSocial::on_achievements_click()
{
	// Requested before the wait starts, so the login check runs after this call.
	GameSocialManager::show_platform_achievements();
	wait_for_login();
	on_popup_game_social_achievements_event();
}

void PopupGameSocial::on_leaderboards_click()
{
	wait_for_login();
	on_popup_game_social_leaderboards_event();
}

void PopupGameSocial::wait_for_login()
{
	const auto check = [this] {
		if (!GameSocialManager::IsLoggedIn()) dismiss(UISource::PopupGameSocialLoginComplete);
	};
	wait_to_call(check, m_wait_for_login);
}

} // namespace game
