// Announces that a festival is coming, has begun or is ending; once for each state of a festival.
#pragma once

#include "game/enums/feature_state.h"
#include "game/enums/ui_source.h"
#include "game/ui/base/popup_base.h"
#include "game/ui/managers/pending_popups.h"

namespace game {

class WidgetAnimalInfo;
class WidgetFestivalDisplay;

class PopupFestivalState : public PopupBase {
	COMPONENT(PopupFestivalState, PopupBase)
	FIELDS(m_widgets_animal_info, m_widgets_festival_display, m_display_active, m_display_concluding,
	       m_display_preview, m_label_timer)
	ACTIONS(on_launcher_click, on_objectives_click)

	static bool IsPending() { return PendingPopups::flag<PopupFestivalState>(); }
	static void set_IsPending(bool is_pending) { PendingPopups::flag<PopupFestivalState>() = is_pending; }
	static bool show_if_pending(UISource source);
	static bool is_viewed(FeatureState state); // first forgets what was seen of another festival

	void refresh() override;
	UISource UISourceDismiss() const override { return UISource::PopupFestivalStateButtonDismiss; }
	void on_launcher_click() { open_launcher(UISource::PopupFestivalStateButtonLauncher); }
	void on_objectives_click() { open_launcher(UISource::PopupFestivalStateButtonObjectives); }

protected:
	void on_show_start() override;
	void on_dismiss_start() override;
	void add_listeners() override;
	double get_timer_seconds(Label label) override;

private:
	void open_launcher(UISource source);
	void on_festival_state_changed_listener() { dismiss(UISource::PopupFestivalStateFestivalStateChanged); }

	static inline const PendingPopups::Rule s_rule{CLASS_NAME, &show_if_pending};

	FeatureState m_state = FeatureState::Invalid; // what it announces; the festival may have moved on since
	List<WidgetAnimalInfo> m_widgets_animal_info;
	List<WidgetFestivalDisplay> m_widgets_festival_display;
	engine::Ref<engine::SceneObject> m_display_active;
	engine::Ref<engine::SceneObject> m_display_concluding;
	engine::Ref<engine::SceneObject> m_display_preview;
	Labels m_label_timer;
};

} // namespace game
