/*
 * Shows either the login or the logout part, depending on the login state at the moment the popup
 * shows, and acts on the matching button.
 */
#include "game/social/ui/popup_facebook_info.h"

#include "framework/social/facebook/qv_facebook_manager.h"
#include "game/enums/ui_source.h"
#include "game/ui/helpers/ui_helper_displays.h"

namespace game {

using hadrix::QVFacebookManager;

void PopupFacebookInfo::on_show_start()
{
	PopupBase::on_show_start();
	UIHelper::set_displayed(m_display_login, !QVFacebookManager::IsLoggedIn());
	UIHelper::set_displayed(m_display_logout, QVFacebookManager::IsLoggedIn());
}

void PopupFacebookInfo::on_login_click()
{
	// Dismissed first, so this popup is already closing when the login begins.
	dismiss(UISource::PopupFacebookInfoButtonLogin);
	on_facebook_connect_click();
}

void PopupFacebookInfo::on_logout_click()
{
	dismiss(UISource::PopupFacebookInfoButtonLogout);
	QVFacebookManager::logout();
}

} // namespace game
