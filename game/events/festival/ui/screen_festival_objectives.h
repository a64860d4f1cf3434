// The tracks of the festival, and its daily videos.
#pragma once

#include "game/enums/ui_source.h"
#include "game/ui/lists/screen_scrollable.h"

namespace game {

class WidgetCurrencyFestival;

class ScreenFestivalObjectives : public ScreenScrollable {
	COMPONENT(ScreenFestivalObjectives, ScreenScrollable)
	FIELDS(m_widget_button_currency_festival, m_widget_button_festival_launcher, m_widget_button_watch_video,
	       m_widget_currency_festival, m_display_video_timer, m_label_festival_timer, m_label_title,
	       m_label_video_amount, m_label_video_timer)
	ACTIONS(on_currency_festival_click, on_info_click, on_launcher_click, on_launcher_unavailable_click,
	        on_watch_video_unavailable_click)

	static bool is_video_available(); // also resets the count of videos after the daily reset

	void refresh() override;
	game::WidgetCurrencyFestival* WidgetCurrencyFestival() const;

	void on_currency_festival_click();
	void on_info_click();
	void on_launcher_click();
	void on_launcher_unavailable_click();
	void on_watch_video_click() override;
	void on_watch_video_unavailable_click();
	game::IncentType IncentTypeVideo() const override { return game::IncentType::VideoFestivalObjective; }
	bool on_incent_complete(game::IncentType type, int32_t points) override;

protected:
	void on_show_start() override;
	void add_listeners() override;
	Entries build_data() override;
	bool SnapOnRefresh() const override { return false; }
	double get_timer_seconds(Label label) override;

private:
	void snap_to_target();
	void on_festival_state_changed_listener()
	{
		dismiss(UISource::ScreenFestivalObjectivesFestivalStateChanged);
	}

	engine::Ref<WidgetButton> m_widget_button_currency_festival;
	engine::Ref<WidgetButton> m_widget_button_festival_launcher;
	engine::Ref<WidgetButton> m_widget_button_watch_video;
	engine::Ref<game::WidgetCurrencyFestival> m_widget_currency_festival;
	engine::Ref<engine::SceneObject> m_display_video_timer;
	Label m_label_festival_timer;
	Label m_label_title;
	Label m_label_video_amount;
	Label m_label_video_timer;
};

} // namespace game
