/*
 * Handles the invite button by testing the connection, the login and the remaining allowance in
 * that order. The first test that fails opens the popup that explains it, and the invite request
 * goes out only when all three pass.
 */
#include "game/social/ui/popup_facebook_invite.h"

#include "engine/content/texts.h"
#include "framework/services/session/network_state_manager.h"
#include "framework/social/facebook/qv_facebook_manager.h"
#include "game/enums/ui_source.h"
#include "game/social/facebook_reward_manager.h"
#include "game/social/ui/popup_facebook_info.h"
#include "game/social/ui/popup_facebook_limit_reached.h"
#include "game/ui/managers/popup_manager.h"
#include "game/ui/popups/popup_no_internet.h"

namespace game {

using engine::Texts;
using hadrix::QVFacebookManager;

void PopupFacebookInvite::on_facebook_invite_click()
{
	constexpr UISource SOURCE = UISource::PopupFacebookInviteButtonInvite;
	if (!hadrix::NetworkStateManager::isConnected()) return PopupManager::show<PopupNoInternet>({SOURCE});
	// Tested before the allowance, so that a logged-out player is offered the login and not told
	// about a limit.
	if (!QVFacebookManager::IsLoggedIn()) return PopupManager::show<PopupFacebookInfo>({SOURCE});
	// The true picks the invite variant of the popup; false would show the one for requests.
	if (!FacebookRewardManager::can_send_invites())
		return PopupManager::show<PopupFacebookLimitReached>({/*is_app_invite=*/true, SOURCE});
	QVFacebookManager::show_app_invite_request(Texts::get("DESCRIPTION_FACEBOOK_APP_INVITE"),
	                                           Texts::get("TITLE_FACEBOOK_APP_INVITE"),
	                                           QVFacebookManager::APP_INVITE_REQUEST_TYPE, {});
}

} // namespace game
