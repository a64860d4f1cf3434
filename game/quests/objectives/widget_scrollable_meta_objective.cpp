/*
 * Shows a track as one row: its name, final reward, overall progress, timer and a widget for each
 * objective that has a slot. populate() hands the track to the objective widgets, and refresh()
 * updates them along with the row's own displays. The sub-rewards are claimed in those widgets,
 * not here, so the row listens for claimed rewards and refreshes itself shortly afterwards. Its
 * own button claims the final reward.
 */
#include "game/quests/objectives/widget_scrollable_meta_objective.h"

#include "engine/ui/basic_sprite.h"
#include "engine/ui/label.h"
#include "game/enums/ui_source.h"
#include "game/fx/animation/tween_controller.h"
#include "game/quests/objectives/meta_objective.h"
#include "game/quests/objectives/widget_objective.h"
#include "game/rewards/reward_bundle.h"
#include "game/rewards/ui/widget_reward.h"
#include "game/ui/helpers/ui_helper_counting.h"
#include "game/ui/helpers/ui_helper_displays.h"
#include "game/ui/helpers/ui_helper_labels.h"
#include "game/ui/helpers/ui_helper_lists.h"
#include "game/ui/widgets/widget_button.h"

namespace game {

static constexpr float DELAY_REFRESH_AFTER_CLAIM = 0.25f; // seconds

WidgetScrollable::Entry WidgetScrollableMetaObjective::Data() const { return m_meta_objective; }

void WidgetScrollableMetaObjective::populate(const Entry& data)
{
	// The cast gives null for an entry of another type as well as for a null entry, so one test
	// covers both.
	m_meta_objective = std::dynamic_pointer_cast<MetaObjective>(data);
	if (!m_meta_objective) return dismiss();
	UIHelper::set_value(m_label_display_name, m_meta_objective->DisplayName());
	UIHelper::populate(m_widgets_reward, m_meta_objective->Rewards());
	if (m_tween_controller_claim) m_tween_controller_claim->reset();
	const auto& objectives = m_meta_objective->Objectives();
	// Surplus widgets get a null objective and dismiss themselves: with three widgets and two
	// objectives, the third disappears. Objectives beyond the last widget are not shown.
	for (size_t i = 0; i < m_widgets_objective.size(); ++i)
		if (m_widgets_objective[i])
			m_widgets_objective[i]->populate(m_meta_objective,
			                                 i < objectives.size() ? objectives[i] : nullptr);
	show();
}

void WidgetScrollableMetaObjective::refresh()
{
	WidgetScrollable::refresh();
	if (!m_meta_objective) return;
	UIHelper::refresh(m_widgets_objective);
	UIHelper::set_progress(m_labels_progress, m_meta_objective->get_progress(),
	                       m_meta_objective->NumObjectives());
	UIHelper::set_fill(m_progress_bar, m_meta_objective->get_progress_percent(), m_progress_bar_width_max);
	refresh_displays();

	const bool is_delayed = m_meta_objective->SecondsRemaining() > 0;
	UIHelper::set_displayed(m_label_timer, is_delayed);
	if (is_delayed) start_timer(m_label_timer);
}

// The caller must have tested m_meta_objective. Completeness depends on the sub-rewards being
// claimed, not merely earned, so a track with one reward still waiting counts as incomplete.
void WidgetScrollableMetaObjective::refresh_displays()
{
	const bool is_claimed = m_meta_objective->IsRewardClaimed();
	const bool is_complete = is_claimed || m_meta_objective->is_every_sub_reward_claimed();
	UIHelper::set_displayed(m_display_claimed, is_claimed);
	UIHelper::set_displayed(m_display_complete, is_complete);
	UIHelper::set_displayed(m_display_incomplete, !is_complete);
	UIHelper::set_displayed(m_display_locked, m_meta_objective->IsLocked());
	UIHelper::set_displayed(m_display_ready, !is_claimed);
	UIHelper::set_displayed(m_display_unlocked, m_meta_objective->IsUnlocked());
}

// The row has a single timer label, so the argument isn't needed.
double WidgetScrollableMetaObjective::get_timer_seconds(Label)
{
	return m_meta_objective ? m_meta_objective->SecondsRemaining() : 0;
}

void WidgetScrollableMetaObjective::on_claim_click()
{
	if (!m_meta_objective || m_meta_objective->IsRewardClaimed()) return;
	WidgetReward* const widget_reward = QuibHelper::get_active<WidgetReward>(m_widgets_reward);
	// Prepared before the claim changes the reward's state. If the claim then fails, neither the
	// reward display nor the tween starts.
	if (widget_reward) widget_reward->prep_currency_flyoffs();
	if (!m_meta_objective->claim_reward()) return;
	show_reward_ux(widget_reward, UISource::WidgetMetaObjectiveButtonClaim);
	if (m_tween_controller_claim) m_tween_controller_claim->play();
}

void WidgetScrollableMetaObjective::add_listeners()
{
	WidgetScrollable::add_listeners();
	listen<&WidgetScrollableMetaObjective::on_reward_claimed_listener>(RewardBase::on_reward_claimed_event);
}

// The event carries no reward, so a claim made elsewhere also leads here. Claiming the last
// sub-reward turns the row complete, which it would not show without this refresh.
void WidgetScrollableMetaObjective::on_reward_claimed_listener()
{
	if (object().active_in_hierarchy() && m_meta_objective) wait_to_refresh(DELAY_REFRESH_AFTER_CLAIM);
}

} // namespace game
