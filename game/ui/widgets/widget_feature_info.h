// An information bubble that a button opens and closes.
#pragma once

#include "game/enums/feature_info_type.h"
#include "game/ui/base/widget_base.h"

namespace game {

class PopupBase;
class ScreenBase;

// Lies above the rest of its screen while it is open. Another bubble, a popup or a screen closes it.
class WidgetFeatureInfo : public WidgetBase {
	COMPONENT(WidgetFeatureInfo, WidgetBase)
	FIELDS(m_feature_info_type, m_display_info, m_label_info, m_tweens_info)
	ACTIONS(on_button_click)

	static inline engine::Event<WidgetFeatureInfo*> on_widget_feature_info_show_event;
	static inline engine::Event<WidgetFeatureInfo*> on_widget_feature_info_dismiss_event;

	game::FeatureInfoType FeatureInfoType() const { return m_feature_info_type; }
	double SecondsShown() const; // since it was last opened, on the game clock
	void on_button_click();
	void set_info(const std::string& text);

protected:
	void add_listeners() override;
	void send_events_on_show() override;
	void send_events_on_dismiss() override;
	void on_wake() override;
	void on_enable() override;
	void on_disable() override;

private:
	bool is_open() const;
	void show_info();
	void dismiss_info();
	void close(); // closes immediately and restores the original parent
	void on_popup_show_listener(PopupBase*) { dismiss_info(); }
	void on_screen_show_listener(ScreenBase*) { dismiss_info(); }
	void on_widget_feature_info_show_listener(WidgetFeatureInfo* other);

	game::FeatureInfoType m_feature_info_type = game::FeatureInfoType::Invalid;
	engine::Ref<engine::SceneObject> m_display_info;
	engine::Ref<engine::UILabel> m_label_info;
	std::vector<engine::Ref<engine::Tween>> m_tweens_info;
	engine::Ref<engine::SceneObject> m_transform_foreground;
	engine::Ref<engine::SceneObject> m_transform_default;
	engine::RoutineSlot m_wait_for_tweens;
	double m_time_shown = 0;
};

} // namespace game
