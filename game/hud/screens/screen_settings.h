// The settings: switches, the language, accounts, links and the version.
#pragma once

#include "game/ui/base/screen_base.h"

namespace engine {
class UIGrid;
class UIPopupList;
} // namespace engine

namespace game {

class WidgetAssetBundle;

// A switch is a WidgetButton that is available while the setting is on. The template may leave out any entry.
class ScreenSettings : public ScreenBase {
	COMPONENT(ScreenSettings, ScreenBase)
	FIELDS(m_widget_button_music, m_widget_button_sfx, m_widget_button_notifications,
	       m_widget_button_scientific, m_widget_button_cloud_save, m_widget_button_cloud_load,
	       m_widget_button_admin, m_widget_asset_bundle, m_display_google_play, m_display_ios,
	       m_label_language, m_label_version_number, m_popup_list_language, m_grids_toggle)
	ACTIONS(on_music_click, on_sfx_click, on_notifications_click, on_vibration_click, on_scientific_click,
	        on_privacy_click, on_terms_of_service_click, on_tips_hints_click, on_feedback_click,
	        on_quit_click, on_admin_click, on_cloud_save_click, on_cloud_save_unavailable_click,
	        on_cloud_load_click, on_cloud_load_unavailable_click, on_facebook_click, on_game_social_click,
	        on_language_click, on_language_change)

	static constexpr const char* FEEDBACK_EMAIL =
	    "mailto:support@tallowick.example?subject=Tallowick%20feedback&body=Dear%20Tallowick%20team%2C";
	static constexpr const char* URL_PRIVACY = "https://tallowick.example/privacy";
	static constexpr const char* URL_TERMS_OF_SERVICE = "https://tallowick.example/terms";
	static constexpr const char* URL_TIPS_HINTS = "https://tallowick.example/games";

	// ---- Switches
	void on_music_click();
	void on_sfx_click();
	void on_notifications_click();
	void on_vibration_click();
	void on_scientific_click();
	void on_language_click() {} // the list opens by itself
	void on_language_change();

	// ---- Entries that open something
	void on_privacy_click();
	void on_terms_of_service_click();
	void on_tips_hints_click();
	void on_feedback_click();
	void on_quit_click();
	void on_admin_click();

	// ---- Accounts, in screen_settings_accounts.cpp
	void on_cloud_save_click();
	void on_cloud_save_unavailable_click();
	void on_cloud_load_click();
	void on_cloud_load_unavailable_click();
	void on_facebook_click();
	virtual void on_game_social_click();

	bool navigate_backwards() override; // An open list of languages closes first.

protected:
	void on_wake() override;
	void on_show_start() override;
	void on_dismiss_start() override;
	void add_listeners() override;
	virtual void on_game_social_login_complete_listener();
	virtual void on_game_social_login_failed_listener();

private:
	using Button = engine::Ref<WidgetButton>;

	void refresh_buttons();
	void refresh_cloud_buttons();
	void build_languages();
	void refresh_language();
	void refresh_version();
	static bool check_online(UISource source); // shows the no-internet popup and returns false if offline

	Button m_widget_button_music;
	Button m_widget_button_sfx;
	Button m_widget_button_notifications;
	Button m_widget_button_scientific;
	Button m_widget_button_cloud_save;
	Button m_widget_button_cloud_load;
	Button m_widget_button_admin;
	engine::Ref<WidgetAssetBundle> m_widget_asset_bundle;
	engine::Ref<engine::SceneObject> m_display_google_play;
	engine::Ref<engine::SceneObject> m_display_ios;
	Label m_label_language;
	Label m_label_version_number;
	engine::Ref<engine::UIPopupList> m_popup_list_language;
	List<engine::UIGrid> m_grids_toggle;
};

} // namespace game
