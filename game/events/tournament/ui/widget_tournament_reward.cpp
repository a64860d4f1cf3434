/*
 * Displays a prize and runs its claim. populate() stores the reward, which is_claimable() compares
 * with the manager's unclaimed one to enable the button. A click starts a coroutine that claims,
 * waits for the save, plays the fly-offs and closes the leaderboard.
 */
#include "game/events/tournament/ui/widget_tournament_reward.h"

#include "engine/ui/label.h"
#include "game/app/main.h"
#include "game/enums/ui_source.h"
#include "game/events/tournament/tournament_manager.h"
#include "game/events/tournament/ui/screen_tournament_leaderboard.h"
#include "game/events/tournament/ui/widget_tournament_percentile.h"
#include "game/rewards/ui/widget_reward.h"
#include "game/ui/helpers/ui_helper_labels.h"
#include "game/ui/helpers/ui_helper_lists.h"
#include "game/ui/managers/screen_manager.h"
#include "game/ui/widgets/widget_button.h"

#include <algorithm>

namespace game {

void WidgetTournamentReward::populate(const Ptr<game::TournamentReward>& reward)
{
	// Stored before the null check, so that a dismissed widget no longer counts as claimable.
	m_tournament_reward = reward;
	if (!reward) return dismiss();
	UIHelper::set_value(m_label_title, reward->DisplayName());
	if (m_widget_percentile) m_widget_percentile->populate(reward->Percentile());
	UIHelper::populate_each(m_widgets_reward, reward->Rewards());
	show();
}

void WidgetTournamentReward::refresh()
{
	UIHelper::refresh(m_widgets_reward);
	if (m_widget_button_claim) m_widget_button_claim->set_IsAvailable(is_claimable());
}

bool WidgetTournamentReward::is_claimable() const
{
	// Compares pointers, so an equal reward in another object does not match. The first test keeps
	// two nulls from passing as a claimable prize.
	return m_tournament_reward && m_tournament_reward == TournamentManager::get_unclaimed_reward();
}

void WidgetTournamentReward::on_claim_click()
{
	if (!m_coroutine_claim) start_coroutine(claim_routine(), m_coroutine_claim);
}

engine::Routine WidgetTournamentReward::claim_routine()
{
	const engine::Ref<ScreenTournamentLeaderboard> screen = ScreenManager::get<ScreenTournamentLeaderboard>();
	if (!is_claimable() || !screen) co_return;
	ScopedLock lock = screen->disable_input_scoped();
	for (const auto& widget : m_widgets_reward) // holds the counters back until the fly-offs arrive
		if (widget) widget->prep_currency_flyoffs();

	if (TournamentManager::claim_reward()) {
		if (m_widget_button_claim) m_widget_button_claim->set_IsAvailable(false);
		while (Main::IsWaitingForSave()) co_await engine::after(0.1);
		co_await engine::after(show_flyoffs());
	}
	// Released by hand, since the lock would otherwise last beyond the dismissal, until the
	// coroutine ends.
	lock.release();
	if (screen) screen->dismiss(UISource::WidgetTournamentRewardButtonClaim);
}

float WidgetTournamentReward::show_flyoffs()
{
	float delay = 0, longest = 0;
	for (const auto& widget : m_widgets_reward) {
		if (!widget || !widget->IsShowing()) continue;
		const float duration = widget->show_flyoffs(delay, WidgetReward::FLYOFF_DELAY_STEP);
		// A widget moves the next start back only if its fly-offs outlast its own delay. With a
		// step of 0.2, say, results of 1.0, 0 and 1.3 start three widgets at 0, 0.2 and 0.2, and
		// the method returns 1.3.
		if (duration > delay) delay += WidgetReward::FLYOFF_DELAY_STEP;
		longest = std::max(longest, duration);
	}
	return longest;
}

} // namespace game
