/*
 * Binds one objective to its labels, bar, reward widgets and state displays. Progress comes from
 * the track if there is one, and otherwise from the wallet balance of the objective's currency.
 * The populate() calls choose the data and show the widget. After that refresh() writes the
 * current state at once, while increment() animates the label and the bar towards it from the same
 * measures.
 */
#include "game/quests/objectives/widget_objective.h"

#include "engine/ui/basic_sprite.h"
#include "engine/ui/label.h"
#include "game/economy/wallet/currency_manager.h"
#include "game/enums/ui_source.h"
#include "game/fx/animation/tween_controller.h"
#include "game/quests/objectives/meta_objective.h"
#include "game/quests/objectives/objective_definition.h"
#include "game/rewards/reward_bundle.h"
#include "game/rewards/ui/widget_reward.h"
#include "game/text/number_texts.h"
#include "game/ui/helpers/ui_helper_counting.h"
#include "game/ui/helpers/ui_helper_displays.h"
#include "game/ui/helpers/ui_helper_labels.h"
#include "game/ui/helpers/ui_helper_lists.h"
#include "game/ui/widgets/widget_button.h"

namespace game {

// The old reward and track are dropped before the null test, so a reused widget can't mix them
// with new data. This leaves the objective standing alone, which is why the other overload sets
// its track after this call.
void WidgetObjective::populate(const Ptr<ObjectiveDefinition>& objective)
{
	m_definition = objective;
	m_reward_bundle.reset();
	m_meta_objective.reset();
	if (!objective) return dismiss();
	if (m_tween_controller_claim) m_tween_controller_claim->reset();
	UIHelper::set_loc(m_label_goal, "PHRASE_COLLECT", {objective->DisplayName()});
	show();
}

// The inner call shows the widget while the track is still null, so show() is called again once
// track and reward are set.
void WidgetObjective::populate(const Ptr<MetaObjective>& track, const Ptr<ObjectiveDefinition>& objective)
{
	populate(objective);
	if (!objective) return;
	m_meta_objective = track;
	if (!track) return dismiss();
	m_reward_bundle = track->get_rewards(objective);
	UIHelper::populate(m_widgets_reward, m_reward_bundle);
	show();
}

// ---- Measures

double WidgetObjective::get_offset() const
{
	// A track is stored only after a non-null objective, so m_definition needs no test here. With
	// the flag set, a prerequisite of 100 and a goal of 300, a track progress of 250 is shown as
	// 150 of 200.
	return m_meta_objective && m_remove_preequisite ? m_definition->Prerequisite() : 0;
}
double WidgetObjective::get_goal() const { return m_definition ? m_definition->Goal() - get_offset() : 0; }

double WidgetObjective::get_progress() const
{
	if (!m_definition) return 0;
	if (m_meta_objective) return m_meta_objective->get_progress(m_definition) - get_offset();
	return std::min(CurrencyManager::get_amount(m_definition->CurrencyType()), m_definition->Goal());
}

double WidgetObjective::get_progress_preview(double delta) const
{
	if (!m_definition) return 0;
	if (m_meta_objective) return m_meta_objective->get_progress_preview(m_definition, delta) - get_offset();
	// The delta goes on top of progress that is already capped at the goal: 90 plus 20 towards 100
	// gives 110.
	return get_progress() + delta;
}

float WidgetObjective::get_progress_percent_preview(double delta) const
{
	// A goal of 0 would otherwise be a divisor below.
	if (!m_definition || m_definition->Goal() <= 0) return 0;
	if (m_meta_objective) return m_meta_objective->get_progress_percent_preview(m_definition, delta);
	const double balance = CurrencyManager::get_amount(m_definition->CurrencyType()) + delta;
	return std::clamp(float(balance / m_definition->Goal()), 0.0f, 1.0f);
}

// ---- Showing the progress

// Egg points and habitat points are candy prices, so they are written as money.
std::string WidgetObjective::get_prefix() const
{
	const CurrencyType type = m_definition->CurrencyType();
	return type == CurrencyType::Soft || type == CurrencyType::HabitatPoint || type == CurrencyType::EggPoint
	           ? "$"
	           : "";
}

void WidgetObjective::refresh()
{
	WidgetBase::refresh();
	if (!m_definition) return;
	const double goal = get_goal();
	const double progress = get_progress();
	UIHelper::set_fill(m_progress_bar, get_progress_percent(), m_progress_bar_width_max);
	UIHelper::set_progress(m_label_progress, get_prefix(), progress, goal);

	const bool is_claimed = m_meta_objective && m_meta_objective->is_reward_claimed(m_definition);
	const bool is_locked = m_meta_objective && m_meta_objective->Prerequisite() >
	                                               CurrencyManager::get_amount(m_definition->CurrencyType());
	UIHelper::set_displayed(m_display_claimed, is_claimed);
	// A claimed reward keeps the objective complete even when its progress reads lower than the
	// goal.
	UIHelper::set_displayed(m_display_complete, is_claimed || goal <= progress);
	UIHelper::set_displayed(m_display_incomplete, !is_claimed && progress < goal);
	UIHelper::set_displayed(m_display_locked, is_locked);
	UIHelper::set_displayed(m_display_ready, !is_claimed);
	UIHelper::set_displayed(m_display_unlocked, !is_locked);
}

void WidgetObjective::increment(double previous)
{
	if (!m_definition) return;
	const double progress = get_progress();
	// Read before increment_fill() starts to move the bar, because both animations may start from
	// it.
	const float fill = UIHelper::get_fill(m_progress_bar, m_progress_bar_width_max);
	const std::string format = get_prefix() + "{0} / " + get_prefix() + StringHelper::to_string(get_goal());
	UIHelper::set_displayed(m_label_progress, true);
	UIHelper::set_displayed(m_progress_bar, true);
	// The bar still shows the previous progress.
	const double shown = previous > 0 ? previous : std::min(get_goal() * fill, progress);
	// With `previous` at -1, a goal of 200, a fill of 0.25 and a progress of 80, the label starts
	// at 50. The cap at the progress keeps a fuller bar from making it count down.
	UIHelper::increment_text(m_label_progress, {shown, progress, m_frame_delta, m_is_frame_delta_linear}, 2,
	                         /*trim_zeros=*/true, format);
	UIHelper::increment_fill(m_progress_bar,
	                         {fill, get_progress_percent(), m_frame_delta, m_is_frame_delta_linear},
	                         m_progress_bar_width_max);
}

bool WidgetObjective::IsIncrementing() const
{
	return UIHelper::is_incrementing(m_label_progress) || (m_progress_bar && m_progress_bar->IsFilling());
}

void WidgetObjective::on_claim_click()
{
	if (!m_definition || !m_meta_objective || !m_reward_bundle || m_reward_bundle->IsClaimed()) return;
	WidgetReward* const widget_reward = QuibHelper::get_active<WidgetReward>(m_widgets_reward);
	// The flyoffs are prepared before claim_reward() changes the reward's state, and only for a
	// ready reward, so a click on an unearned one prepares none.
	if (widget_reward && m_meta_objective->is_reward_ready(m_definition))
		widget_reward->prep_currency_flyoffs();
	if (!m_meta_objective->claim_reward(m_definition)) return;
	show_reward_ux(widget_reward, UISource::WidgetObjectiveButtonClaim);
	if (m_tween_controller_claim) m_tween_controller_claim->play();
}

} // namespace game
