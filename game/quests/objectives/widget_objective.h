// Shows one objective: its goal, its progress and its reward.
#pragma once

#include "game/ui/base/widget_base.h"
#include "game/util/ptr.h"

namespace engine {
class UIBasicSprite;
}

namespace game {

class MetaObjective;
class ObjectiveDefinition;
class RewardBundle;
class TweenController;
class WidgetReward;

// The objective belongs to a track or stands alone; a lone one has no reward to claim.
class WidgetObjective : public WidgetBase {
	COMPONENT(WidgetObjective, WidgetBase)
	FIELDS(m_progress_bar_width_max, m_widget_button_claim, m_widgets_reward, m_display_claimed,
	       m_display_complete, m_display_incomplete, m_display_locked, m_display_ready, m_display_unlocked,
	       m_label_goal, m_label_progress, m_progress_bar, m_tween_controller_claim, m_frame_delta,
	       m_is_frame_delta_linear, m_remove_preequisite)
	ACTIONS(on_claim_click)

	const Ptr<ObjectiveDefinition>& Definition() const { return m_definition; }
	// A null argument dismisses the widget.
	void populate(const Ptr<ObjectiveDefinition>& objective);
	void populate(const Ptr<MetaObjective>& track, const Ptr<ObjectiveDefinition>& objective);
	void refresh() override;

	// ---- Measures, all 0 without an objective. A preview adds `delta` to the balance.
	double get_goal() const;
	double get_progress() const;
	double get_progress_preview(double delta) const;
	float get_progress_percent() const { return get_progress_percent_preview(0); }
	float get_progress_percent_preview(double delta) const;

	// Counts the label and the bar up to the balance. The label starts at `previous` if that is above 0, and
	// otherwise where the bar stands.
	void increment(double previous);
	bool IsIncrementing() const;

	void on_claim_click();

private:
	using Display = engine::Ref<engine::SceneObject>;

	double get_offset() const; // The part of the balance that the shown progress and goal leave out.
	std::string get_prefix() const;

	int32_t m_progress_bar_width_max = 0;
	engine::Ref<WidgetButton> m_widget_button_claim;
	List<WidgetReward> m_widgets_reward;
	Display m_display_claimed;
	Display m_display_complete;
	Display m_display_incomplete;
	Display m_display_locked;
	Display m_display_ready; // Means only "not claimed": put the claim button inside the complete part too.
	Display m_display_unlocked;
	Label m_label_goal;
	Label m_label_progress;
	engine::Ref<engine::UIBasicSprite> m_progress_bar;
	engine::Ref<TweenController> m_tween_controller_claim;
	float m_frame_delta = 5;
	bool m_is_frame_delta_linear = false;
	bool m_remove_preequisite = false; // Progress begins at the objective's prerequisite instead of at 0.

	Ptr<MetaObjective> m_meta_objective;
	Ptr<RewardBundle> m_reward_bundle;
	Ptr<ObjectiveDefinition> m_definition;
};

} // namespace game
