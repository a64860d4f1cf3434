// The settings' entries for the cloud save, Facebook and the game platform.
#include "engine/content/texts.h"
#include "framework/runtime/device/platforms.h"
#include "framework/runtime/diagnostics/error_display.h"
#include "framework/services/session/network_state_manager.h"
#include "framework/social/facebook/qv_facebook_manager.h"
#include "game/cloud/cloud_save_handler.h"
#include "game/cloud/ui/popup_cloud_save_confirmation.h"
#include "game/cloud/ui/popup_cloud_save_restore.h"
#include "game/enums/ui_source.h"
#include "game/events/tournament/tournament_manager.h"
#include "game/hud/screens/screen_settings.h"
#include "game/social/game_social_manager.h"
#include "game/social/ui/popup_facebook_info.h"
#include "game/social/ui/popup_facebook_info_cloud_save.h"
#include "game/social/ui/popup_game_social.h"
#include "game/ui/managers/popup_manager.h"
#include "game/ui/popups/popup_generic_message.h"
#include "game/ui/widgets/widget_button.h"

namespace game {

using engine::Texts;
using hadrix::QVFacebookManager;

static constexpr float LOGIN_TIMEOUT = 5; // seconds

// Takes the key of a text, not the text itself; the title is the same for all errors.
static void show_error(const char* key, UISource source)
{
	PopupManager::show<PopupGenericMessage>({Texts::get("TITLE_ERROR"), Texts::get(key), source});
}

// ---- The cloud save

void ScreenSettings::refresh_cloud_buttons()
{
	// Handles the pair together: if either button is missing, the other keeps its state as well.
	if (!m_widget_button_cloud_save || !m_widget_button_cloud_load) return;
	const bool is_current = CloudSaveHandler::IsAppVersionCurrent();
	// Being enrolled counts only while the tournament feature is active.
	const bool is_competing =
	    TournamentManager::FeatureState() == FeatureState::Active && TournamentManager::IsEnrolled();
	m_widget_button_cloud_save->set_IsAvailable(is_current);
	// Loading has stricter rules than saving. With a current app version, a player enrolled in an
	// active tournament, or one with an unclaimed reward, can still save but not load.
	m_widget_button_cloud_load->set_IsAvailable(is_current && !is_competing &&
	                                            !TournamentManager::get_unclaimed_reward());
}

void ScreenSettings::on_cloud_save_click()
{
	constexpr UISource SOURCE = UISource::ScreenSettingsButtonCloudSave;
	if (!check_online(SOURCE)) return;
	// The settings stay open behind this popup. They are dismissed only once the player is online
	// and logged in, when the confirmation can follow.
	if (!QVFacebookManager::IsLoggedIn()) return PopupManager::show<PopupFacebookInfoCloudSave>({SOURCE});
	dismiss(SOURCE);
	PopupManager::show<PopupCloudSaveConfirmation>({SOURCE});
}

void ScreenSettings::on_cloud_load_click()
{
	constexpr UISource SOURCE = UISource::ScreenSettingsButtonCloudLoad;
	if (!check_online(SOURCE)) return;
	if (!QVFacebookManager::IsLoggedIn()) return PopupManager::show<PopupFacebookInfoCloudSave>({SOURCE});
	// Also ahead of the dismissal, so a tap with no cloud save available leaves the settings on
	// screen.
	if (!CloudSaveHandler::IsAvailable()) return;
	dismiss(SOURCE);
	PopupManager::show<PopupCloudSaveRestore>({SOURCE});
}

void ScreenSettings::on_cloud_save_unavailable_click()
{
	show_flyoff_text(Texts::get("DESCRIPTION_APP_UPDATE_REQUIRED"), m_widget_button_cloud_save.get());
}

void ScreenSettings::on_cloud_load_unavailable_click()
{
	// With a current version, only a tournament or its unclaimed reward can have disabled the
	// button, so one text covers both. The version is tested first because an outdated app blocks
	// loading regardless of tournaments.
	show_flyoff_text(Texts::get(CloudSaveHandler::IsAppVersionCurrent()
	                                ? "DESCRIPTION_TOURNAMENT_CLOUD_LOAD_RESTRICTED"
	                                : "DESCRIPTION_APP_UPDATE_REQUIRED"),
	                 m_widget_button_cloud_load.get());
}

// ---- Signing in

void ScreenSettings::on_facebook_click()
{
	constexpr UISource SOURCE = UISource::ScreenSettingsButtonFacebook;
	// A player who is already logged in gets the info popup over the settings; only a new login
	// dismisses them.
	if (QVFacebookManager::IsLoggedIn()) return PopupManager::show<PopupFacebookInfo>({SOURCE});
	dismiss(SOURCE);
	on_facebook_connect_click();
}

void ScreenSettings::on_game_social_click()
{
	constexpr UISource SOURCE = UISource::ScreenSettingsButtonGameSocial;
	// Shows an error message with this screen's own text instead of the popup of check_online().
	if (!hadrix::NetworkStateManager::isConnected()) return show_error("ERROR_NO_INTERNET", SOURCE);
	if (GameSocialManager::IsLoggedIn()) return PopupManager::show<PopupGameSocial>({SOURCE});
	// Locked before login() starts, because the handlers of both results unlock the input again.
	disable_input(this);
	try {
		GameSocialManager::login();
	} catch (...) {
		hadrix::ErrorDisplay::Instance().log_exception(std::current_exception());
		// An exception ends like a reported failure: the player sees the error, and the buttons
		// are refreshed.
		on_game_social_login_failed_listener();
	}
	// Passes the timeout of 5 seconds, so that a login that reports neither result does not leave
	// the input locked.
	enable_input(this, LOGIN_TIMEOUT);
}

void ScreenSettings::on_game_social_login_complete_listener()
{
	enable_input(this);
	refresh_buttons();
}

// Runs for the failure event and also directly from on_game_social_click() when login() throws.
// Any platform other than iOS gets the Google Play text.
void ScreenSettings::on_game_social_login_failed_listener()
{
	show_error(hadrix::Platforms::IsiOS() ? "ERROR_LOGIN_GAME_CENTER" : "ERROR_LOGIN_GOOGLE_PLAY",
	           UISource::ScreenSettingsGameSocialLoginFailed);
	enable_input(this);
	refresh_buttons();
}

} // namespace game
