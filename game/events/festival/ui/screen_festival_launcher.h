// The home screen of the festival.
#pragma once

#include "game/enums/ui_source.h"
#include "game/ui/base/screen_base.h"

namespace game {

class WidgetAnimalInfo;
class WidgetAssetBundle;
class WidgetCurrencyFestival;
class WidgetFestivalDisplay;
class WidgetProductFestivalRewardBundle;

class ScreenFestivalLauncher : public ScreenBase {
	COMPONENT(ScreenFestivalLauncher, ScreenBase)
	FIELDS(m_widget_asset_bundle, m_widgets_currency_festival, m_widgets_animal_info,
	       m_widgets_festival_display, m_widgets_product, m_display_asset_bundle, m_display_festival_active,
	       m_display_festival_concluding, m_display_festival_invalid, m_display_festival_preview,
	       m_display_video_available, m_label_title, m_labels_mechanic, m_labels_timer)
	ACTIONS(on_currency_festival_click, on_info_click, on_objectives_click, on_reward_bundles_click,
	        on_rewards_click)

	void refresh() override;
	game::WidgetCurrencyFestival* WidgetCurrencyFestival() const; // the first active one, or null

	void on_currency_festival_click();
	void on_info_click();
	void on_objectives_click();
	void on_reward_bundles_click();
	void on_rewards_click();

protected:
	void on_show_start() override;
	void add_listeners() override;
	double get_timer_seconds(Label label) override;

private:
	using Display = engine::Ref<engine::SceneObject>;

	void refresh_displays();
	void on_festival_state_changed_listener();
	void on_festival_ended_listener();

	engine::Ref<WidgetAssetBundle> m_widget_asset_bundle;
	List<game::WidgetCurrencyFestival> m_widgets_currency_festival;
	List<WidgetAnimalInfo> m_widgets_animal_info;
	List<WidgetFestivalDisplay> m_widgets_festival_display;
	List<WidgetProductFestivalRewardBundle> m_widgets_product; // in the catalogue's order
	Display m_display_asset_bundle;
	Display m_display_festival_active;
	Display m_display_festival_concluding;
	Display m_display_festival_invalid;
	Display m_display_festival_preview;
	Display m_display_video_available;
	Label m_label_title;
	Labels m_labels_mechanic;
	Labels m_labels_timer;
};

} // namespace game
