/*
 * Sends the player on to the login when the button is clicked, and dismisses itself on showing if
 * the player is already logged in.
 */
#include "game/social/ui/popup_facebook_info_cloud_save.h"

#include "framework/social/facebook/qv_facebook_manager.h"
#include "game/enums/ui_source.h"

namespace game {

void PopupFacebookInfoCloudSave::on_show_start()
{
	PopupBase::on_show_start();
	if (hadrix::QVFacebookManager::IsLoggedIn()) dismiss(UISource::PopupFacebookInfoCloudSaveLoggedIn);
}

void PopupFacebookInfoCloudSave::on_login_click()
{
	dismiss(UISource::PopupFacebookInfoCloudSaveButtonLogin);
	on_facebook_connect_click();
}

} // namespace game
