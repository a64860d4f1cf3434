/*
 * Keeps the toast relevant while its wait is running or requests are pending, and leads a click to
 * the place that fits: the notice when offline, the inbox when logged in, or else the popup that
 * offers the login.
 */
#include "game/social/ui/toast_inbox.h"

#include "framework/services/session/network_state_manager.h"
#include "framework/social/facebook/qv_facebook_manager.h"
#include "game/enums/ui_source.h"
#include "game/social/ui/popup_facebook_info.h"
#include "game/social/ui/screen_facebook_inbox.h"
#include "game/ui/managers/popup_manager.h"
#include "game/ui/managers/screen_manager.h"
#include "game/ui/popups/popup_no_internet.h"

namespace game {

using hadrix::QVFacebookManager;

bool ToastInbox::is_relevant() { return RemainingWait() > 0 || QVFacebookManager::AreRequestsPending(); }

void ToastInbox::on_click()
{
	constexpr UISource SOURCE = UISource::ToastInbox;
	ToastBase::on_click();
	// Tested before the login, so an offline player gets the notice even when logged in.
	if (!hadrix::NetworkStateManager::isConnected())
		PopupManager::show<PopupNoInternet>({SOURCE});
	else if (QVFacebookManager::IsLoggedIn())
		ScreenManager::show<ScreenFacebookInbox>({SOURCE});
	else
		PopupManager::show<PopupFacebookInfo>({SOURCE});
}

} // namespace game
