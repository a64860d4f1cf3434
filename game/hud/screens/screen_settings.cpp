/*
 * Shows the current settings and changes them on a tap. The values live in SoundManager, Main and
 * UIManager: a click handler flips the value there and then calls refresh_buttons(), which reads
 * everything back, so the screen holds no copy that could drift. The language list works the same
 * way through refresh_language(). The list is built once on waking and again on each language
 * change, while the rest is brought up to date whenever the screen is shown.
 */
#include "game/hud/screens/screen_settings.h"

#include "engine/content/texts.h"
#include "engine/ui/layout/grid.h"
#include "engine/ui/touch/popup_list.h"
#include "framework/accounts/qv_cloud_save_manager.h"
#include "framework/runtime/device/platforms.h"
#include "framework/services/session/network_state_manager.h"
#include "framework/services/variables/ab_variables.h"
#include "game/app/main.h"
#include "game/cloud/cloud_patch_handler.h"
#include "game/cloud/ui/screen_cloud_patch.h"
#include "game/economy/player/lock_texts.h"
#include "game/enums/ui_source.h"
#include "game/fx/sound/sound_manager.h"
#include "game/qa/screen_user_feedback.h"
#include "game/qa/user_feedback.h"
#include "game/social/game_social_manager.h"
#include "game/text/languages.h"
#include "game/ui/downloads/widget_asset_bundle.h"
#include "game/ui/helpers/ui_helper_labels.h"
#include "game/ui/helpers/ui_helper_layout.h"
#include "game/ui/managers/popup_manager.h"
#include "game/ui/managers/screen_manager.h"
#include "game/ui/managers/ui_manager.h"
#include "game/ui/popups/popup_no_internet.h"
#include "game/ui/popups/popup_quit_game.h"
#include "game/ui/widgets/widget_button.h"

#include <algorithm>

namespace game {

// ---- Switches

void ScreenSettings::refresh_buttons()
{
	// Exactly one of the two platform displays is on: the iOS one on iOS, the Google Play one
	// everywhere else.
	if (m_display_google_play) m_display_google_play->set_active(!hadrix::Platforms::IsiOS());
	if (m_display_ios) m_display_ios->set_active(hadrix::Platforms::IsiOS());
	const auto set_switch = [](const Button& button, bool is_on) {
		if (button) button->set_IsAvailable(is_on);
	};
	// Both conditions must hold. While NOTIFICATIONS_LOCAL_ACTIVE is false the switch shows off,
	// whatever the player has chosen.
	set_switch(m_widget_button_notifications,
	           hadrix::ABVariables::NOTIFICATIONS_LOCAL_ACTIVE && Main::NotificationsOn());
	// The managers store mute flags but the switches show sound, hence the negation: MuteMusic()
	// true means the switch is off.
	set_switch(m_widget_button_music, !SoundManager::MuteMusic());
	set_switch(m_widget_button_sfx, !SoundManager::MuteSFX());
	set_switch(m_widget_button_scientific, UIManager::NumberFormat() == NumberFormat::Scientific);
	// Comes after the displays above were switched, so that the grids are laid out with their new
	// state.
	UIHelper::reposition(m_grids_toggle);
	refresh_cloud_buttons();
}

void ScreenSettings::on_music_click()
{
	SoundManager::set_MuteMusic(!SoundManager::MuteMusic());
	refresh_buttons();
}

void ScreenSettings::on_sfx_click()
{
	SoundManager::set_MuteSFX(!SoundManager::MuteSFX());
	refresh_buttons();
}

void ScreenSettings::on_notifications_click()
{
	Main::set_NotificationsOn(!Main::NotificationsOn());
	refresh_buttons();
}

void ScreenSettings::on_vibration_click()
{
	Main::set_VibrationOn(!Main::VibrationOn());
	refresh_buttons();
}

void ScreenSettings::on_scientific_click()
{
	const bool is_scientific = UIManager::NumberFormat() == NumberFormat::Scientific;
	// Any format other than Scientific counts as off, so the first tap leads to Scientific and the
	// next one to Default.
	UIManager::set_NumberFormat(is_scientific ? NumberFormat::Default : NumberFormat::Scientific);
	refresh_buttons();
}

// ---- Language and version

static const std::string& display_text(const Language& language)
{
	// The key is a temporary, but the returned reference belongs to Texts and is only good for as
	// long as Texts keeps that string.
	return engine::Texts::get(std::string(language.display_key));
}

void ScreenSettings::build_languages()
{
	if (!m_popup_list_language) return;
	// Emptied first because this runs again on every language change; otherwise each run would
	// append all the languages once more.
	m_popup_list_language->items().clear();
	for (const Language& language : LANGUAGES)
		m_popup_list_language->items().push_back(display_text(language));
	// Not reached when there is no list. The label is then still set by on_show_start(), which
	// calls refresh_language() itself.
	refresh_language();
}

void ScreenSettings::refresh_language()
{
	// Looks the language up by its internal name, not by the text on display. If the name is not
	// in LANGUAGES, the label and the list keep what they show.
	const Language* const language = std::ranges::find(LANGUAGES, UIManager::Language(), &Language::name);
	if (language == std::end(LANGUAGES)) return;
	UIHelper::set_value(m_label_language, display_text(*language));
	if (m_popup_list_language) m_popup_list_language->set_value(display_text(*language));
}

void ScreenSettings::on_language_change()
{
	if (!m_popup_list_language) return;
	// The list hands back only the text of the chosen row, so this reverses display_text() by
	// comparing it with each language's text. If two languages shared a text, the first in
	// LANGUAGES would win.
	const Language* const chosen =
	    std::ranges::find(LANGUAGES, m_popup_list_language->value(), &display_text);
	if (chosen != std::end(LANGUAGES)) {
		UIManager::set_Language(std::string(chosen->name));
		refresh_language();
	}
	// Runs even when the chosen text matched no language.
	refresh_version();
}

void ScreenSettings::refresh_version()
{
	UIHelper::set_value(m_label_version_number, StringHelper::build_version_number());
}

// ---- Entries that open something

bool ScreenSettings::check_online(UISource source)
{
	if (hadrix::NetworkStateManager::isConnected()) return true;
	PopupManager::show<PopupNoInternet>({source});
	return false;
}

void ScreenSettings::on_privacy_click() { UIManager::open_url(URL_PRIVACY); }
void ScreenSettings::on_terms_of_service_click() { UIManager::open_url(URL_TERMS_OF_SERVICE); }
void ScreenSettings::on_tips_hints_click() { UIManager::open_url(URL_TIPS_HINTS); }

void ScreenSettings::on_feedback_click()
{
	// Checked before either route, so being offline leads to the popup both for the feedback
	// screen and for the email link.
	if (!check_online(UISource::ScreenSettingsButtonFeedback)) return;
	if (UserFeedback::IsAvailable())
		ScreenManager::show<ScreenUserFeedback>({UISource::ScreenSettingsButtonFeedback});
	else
		UIManager::open_url(FEEDBACK_EMAIL);
}

void ScreenSettings::on_quit_click()
{
	dismiss(UISource::ScreenSettingsButtonQuit);
	PopupManager::show<PopupQuitGame>({UISource::ScreenSettingsButtonQuit});
}

void ScreenSettings::on_admin_click()
{
	// Asked again on the tap, since the button's visibility was decided when the screen was last
	// shown.
	if (CloudPatchHandler::IsAdminTool())
		ScreenManager::show<ScreenCloudPatch>({UISource::ScreenSettingsButtonAdmin});
}

// ---- Life cycle

void ScreenSettings::on_wake()
{
	ScreenBase::on_wake();
	build_languages();
	// Not through listen(): the list must also follow a change that happens while the screen is hidden.
	engine::Texts::on_language_changed_event().add<&ScreenSettings::build_languages>(this);
}

void ScreenSettings::on_show_start()
{
	ScreenBase::on_show_start();
	if (m_widget_button_admin) m_widget_button_admin->object().set_active(CloudPatchHandler::IsAdminTool());
	refresh_buttons();
	refresh_language();
	// The check comes before get_missing_asset_bundles(), so that the widget is populated from its
	// result.
	AssetBundleManager::check_asset_bundles();
	if (m_widget_asset_bundle)
		m_widget_asset_bundle->populate(AssetBundleManager::get_missing_asset_bundles());
	refresh_version();
}

bool ScreenSettings::navigate_backwards()
{
	// With the list open, going back closes only the list and reports false, and the screen stays.
	// The next call finds the list closed and goes to the base class.
	if (!m_popup_list_language || !m_popup_list_language->is_open()) return ScreenBase::navigate_backwards();
	m_popup_list_language->close();
	return false;
}

void ScreenSettings::on_dismiss_start()
{
	ScreenBase::on_dismiss_start();
	// The count is not reset here, so once an email has been sent, each later dismissal fetches
	// the cloud data too.
	if (ScreenUserFeedback::NumEmailSent() > 0) CloudPatchHandler::get_new_cloud_data();
}

void ScreenSettings::add_listeners()
{
	ScreenBase::add_listeners();
	// Login results go through virtual handlers that also unlock the input, and a subclass's
	// override is the one called. Logout and a loaded save only need the buttons redrawn.
	listen<&ScreenSettings::on_game_social_login_failed_listener>(
	    GameSocialManager::on_game_social_login_failed_event);
	listen<&ScreenSettings::on_game_social_login_complete_listener>(
	    GameSocialManager::on_game_social_login_complete_event);
	listen<&ScreenSettings::refresh_buttons>(GameSocialManager::on_game_social_logout_complete_event);
	listen<&ScreenSettings::refresh_buttons>(hadrix::QVCloudSaveManager::OnSaveStateLoadSuccessEvent);
}

} // namespace game
