// The list row of a whole track of objectives.
#pragma once

#include "game/ui/lists/widget_scrollable.h"
#include "game/util/ptr.h"

namespace engine {
class UIBasicSprite;
}

namespace game {

class MetaObjective;
class TweenController;
class WidgetObjective;
class WidgetReward;

class WidgetScrollableMetaObjective : public WidgetScrollable {
	COMPONENT(WidgetScrollableMetaObjective, WidgetScrollable)
	FIELDS(m_progress_bar_width_max, m_widget_button_claim, m_widgets_objective, m_widgets_reward,
	       m_display_claimed, m_display_complete, m_display_incomplete, m_display_locked, m_display_ready,
	       m_display_unlocked, m_label_display_name, m_label_locked, m_label_timer, m_progress_bar,
	       m_labels_progress, m_tween_controller_claim)
	ACTIONS(on_claim_click)

	Entry Data() const override;
	void populate(const Entry& data) override; // Anything but a MetaObjective dismisses the row.
	void refresh() override;
	// Claims the final reward without testing that it was earned: the template must put the button inside
	// both the complete and the ready part.
	void on_claim_click();

protected:
	using Display = engine::Ref<engine::SceneObject>;

	void add_listeners() override;
	double get_timer_seconds(Label label) override;

	Label m_label_locked; // For subclasses.
	Ptr<MetaObjective> m_meta_objective;

private:
	void refresh_displays();
	void on_reward_claimed_listener();

	int32_t m_progress_bar_width_max = 0;
	engine::Ref<WidgetButton> m_widget_button_claim;
	List<WidgetObjective> m_widgets_objective;
	List<WidgetReward> m_widgets_reward; // The final reward.
	Display m_display_claimed;
	Display m_display_complete;
	Display m_display_incomplete;
	Display m_display_locked;
	Display m_display_ready;
	Display m_display_unlocked;
	Label m_label_display_name;
	Label m_label_timer;
	engine::Ref<engine::UIBasicSprite> m_progress_bar;
	Labels m_labels_progress;
	engine::Ref<TweenController> m_tween_controller_claim;
};

} // namespace game
