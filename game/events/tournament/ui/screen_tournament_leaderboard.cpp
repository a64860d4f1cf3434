/*
 * Shows the player's standing and prize while the server may answer late or not at all. Opening
 * the screen clears the old standings, picks a tab, draws the prizes and sends two requests, whose
 * replies arrive through refresh() and on_leaderboard_result(). Both tabs draw from m_leaderboard
 * and, once it is there, have the manager cache the current values as the previous ones. Meanwhile
 * connecting_routine() watches the wait and closes the screen when it lasts too long.
 */
#include "game/events/tournament/ui/screen_tournament_leaderboard.h"

#include "engine/ui/label.h"
#include "engine/ui/layout/grid.h"
#include "framework/social/facebook/qv_facebook_manager.h"
#include "game/enums/ui_source.h"
#include "game/events/tournament/tournament_leaderboard.h"
#include "game/events/tournament/tournament_manager.h"
#include "game/events/tournament/ui/popup_animal_tournament.h"
#include "game/events/tournament/ui/screen_tournament_rewards.h"
#include "game/events/tournament/ui/widget_scrollable_tournament_contestant.h"
#include "game/events/tournament/ui/widget_tournament_league.h"
#include "game/events/tournament/ui/widget_tournament_reward.h"
#include "game/rules/event_rules.h"
#include "game/ui/helpers/ui_helper_displays.h"
#include "game/ui/helpers/ui_helper_labels.h"
#include "game/ui/helpers/ui_helper_lists.h"
#include "game/ui/managers/popup_manager.h"
#include "game/ui/managers/screen_manager.h"
#include "game/ui/widgets/widget_button.h"

#include <algorithm>

namespace game {

using hadrix::QVFacebookManager;
using UIHelper::set_displayed;

static constexpr float CONNECTING_STEP = 0.1f; // seconds

void ScreenTournamentLeaderboard::on_show_start()
{
	ScreenScrollable::on_show_start();
	// Showing the standings of an earlier visit would mark the player's latest move as seen.
	m_leaderboard = nullptr;
	m_contestants_friends.clear();
	// An empty leaderboard blanks the fixed rows, so that those of the last visit do not linger
	// until the reply.
	populate_global_rows({});
	// Opens the tab where there is news. A friend index that went from 3 to 2 with the same
	// percentile opens the friends tab; if the percentile has changed too, or nothing has, the
	// global tab opens.
	const bool has_moved_among_friends_only =
	    TournamentManager::FriendIndex() != TournamentManager::PreviousFriendIndex() &&
	    TournamentManager::Percentile() == TournamentManager::PreviousPercentile();
	has_moved_among_friends_only ? populate_friends() : populate_global();
	refresh_rewards();
	request_standings();
	// Started after the requests, so that its first look at IsWaitingForServer() can already take
	// them into account.
	start_coroutine(connecting_routine(), m_coroutine_connecting);
}

// The manager keeps both callbacks, so they may run when the screen is closed or destroyed.
void ScreenTournamentLeaderboard::request_standings()
{
	// The callbacks capture this reference and not the bare pointer, so they can test whether the
	// screen still exists before they call is_open().
	const engine::Ref<ScreenTournamentLeaderboard> screen = this;
	TournamentManager::request_current_percentile([screen] {
		if (screen && screen->is_open()) screen->refresh();
	});
	TournamentManager::request_leaderboard([screen](const Ptr<TournamentLeaderboard>& leaderboard) {
		if (screen && screen->is_open()) screen->on_leaderboard_result(leaderboard);
	});
}

// Only unbroken waiting counts: a step without it sets the counter back to 0, so closing takes
// about 200 steps of 0.1 seconds in a row. The loop goes on after a reply and thus covers later
// waits too.
engine::Routine ScreenTournamentLeaderboard::connecting_routine()
{
	// Set before the first step, so that the display does not start with what the last visit left.
	set_displayed(m_display_connecting, TournamentManager::IsWaitingForServer());
	m_time_out_counter = 0;
	while (m_time_out_counter < TIME_OUT) {
		co_await engine::after(CONNECTING_STEP);
		const bool is_waiting = TournamentManager::IsWaitingForServer();
		set_displayed(m_display_connecting, is_waiting);
		m_time_out_counter = is_waiting ? m_time_out_counter + CONNECTING_STEP : 0;
	}
	dismiss(UISource::ScreenTournamentLeaderboardConnecting);
}

void ScreenTournamentLeaderboard::add_listeners()
{
	ScreenScrollable::add_listeners();
	// The login decides between m_display_default and m_display_facebook, which refresh() sets
	// through refresh_rewards().
	listen<&ScreenTournamentLeaderboard::refresh>(QVFacebookManager::on_login_complete_event);
	listen<&ScreenTournamentLeaderboard::on_tournament_state_changed_listener>(
	    TournamentManager::on_tournament_state_changed_event);
}

// A running claim locks the input, and closes the screen itself.
void ScreenTournamentLeaderboard::on_tournament_state_changed_listener()
{
	if (!IsInputDisabled()) dismiss(UISource::ScreenTournamentLeaderboardTournamentStateChanged);
}

// ---- The tabs

void ScreenTournamentLeaderboard::on_leaderboard_result(const Ptr<TournamentLeaderboard>& leaderboard)
{
	// On null the screen keeps what it shows. If the wait goes on, connecting_routine() ends it.
	if (!leaderboard) return;
	m_leaderboard = leaderboard;
	// A missing list becomes an empty one. The screen gets its own list of pointers, so sorting it
	// leaves the leaderboard's order alone.
	m_contestants_friends = leaderboard->Friends.value_or(TournamentContestant::EMPTY_ARRAY);
	m_is_friends_tab_open ? populate_friends() : populate_global();
}

// The tab and its button are set even without a leaderboard, but both tab displays stay hidden
// until there is one.
void ScreenTournamentLeaderboard::select_tab(bool is_friends)
{
	m_is_friends_tab_open = is_friends;
	if (m_widget_button_friends) m_widget_button_friends->set_IsAvailable(!is_friends);
	if (m_widget_button_global) m_widget_button_global->set_IsAvailable(is_friends);
	set_displayed(m_display_friends, is_friends && m_leaderboard);
	set_displayed(m_display_global, !is_friends && m_leaderboard);
}

void ScreenTournamentLeaderboard::populate_friends()
{
	select_tab(/*is_friends=*/true);
	// Decided before the return below, so that the notice also shows while there is no
	// leaderboard.
	set_displayed(m_display_no_data, m_contestants_friends.empty());
	if (!m_leaderboard) return;
	// The highest profit comes first, and equal profits keep the order in which they arrived: 50,
	// 80, 50 becomes 80, 50, 50 with the first 50 still ahead. The profit is read through each
	// pointer, so the list must not contain null.
	std::ranges::stable_sort(m_contestants_friends, std::ranges::greater(),
	                         &TournamentContestant::ProfitPerSecond);
	refresh_scrollable_base(/*is_data_dirty=*/true);
	TournamentManager::cache_previous_values();
}

// Hands out the friends in their present order, so populate_friends() has to sort them before it
// refreshes the list.
ScreenScrollable::Entries ScreenTournamentLeaderboard::build_data()
{
	IsDataDirty = false;
	return {m_contestants_friends.begin(), m_contestants_friends.end()};
}

void ScreenTournamentLeaderboard::populate_global()
{
	select_tab(/*is_friends=*/false);
	set_displayed(m_display_no_data, !m_leaderboard || m_leaderboard->IsGlobalEmpty());
	// Without standings the player has seen no move, so the previous values must stay as they are.
	if (!m_leaderboard) return;
	populate_global_rows(*m_leaderboard);
	// Has to follow the rows, because their show_own_marks() compares the current values with the
	// previous ones. Caching first would leave no difference to show.
	TournamentManager::cache_previous_values();
}

void ScreenTournamentLeaderboard::populate_global_rows(const TournamentLeaderboard& leaderboard)
{
	if (m_widget_contestant_percentile_above)
		m_widget_contestant_percentile_above->populate(leaderboard.ContestantAbove);
	if (m_widget_contestant_percentile_below)
		m_widget_contestant_percentile_below->populate(leaderboard.ContestantBelow);
	UIHelper::populate_each(m_widgets_contestant_global,
	                        leaderboard.Global.value_or(TournamentContestant::EMPTY_ARRAY));
	// Comes last, because populating a row can show or dismiss it, which changes what the grid has
	// to lay out.
	if (m_grid_global) m_grid_global->Reposition();
}

// ---- The prizes

void ScreenTournamentLeaderboard::refresh()
{
	ScreenScrollable::refresh();
	refresh_rewards();
	// Outside Active the timer is stopped as well as hidden, so that it does not go on running
	// unseen.
	if (TournamentManager::FeatureState() == FeatureState::Active)
		start_timer(m_label_timer);
	else
		stop_timer(m_label_timer);
	set_displayed(m_label_timer, TournamentManager::FeatureState() == FeatureState::Active);
}

void ScreenTournamentLeaderboard::refresh_rewards()
{
	const FeatureState state = TournamentManager::FeatureState();
	const Percentile percentile = TournamentManager::Percentile();
	// Hiding the claim button's widget would stop a claim whose tournament has just ended.
	const bool is_claiming = IsInputDisabled() && TournamentManager::IsRewardClaimed();
	const bool is_concluding = state == FeatureState::Concluding || is_claiming;
	set_displayed(m_display_active, state == FeatureState::Active);
	set_displayed(m_display_concluding, is_concluding);
	set_displayed(m_label_concluding, is_concluding);
	set_displayed(m_display_default, QVFacebookManager::IsLoggedIn());
	set_displayed(m_display_facebook, !QVFacebookManager::IsLoggedIn());
	set_displayed(m_display_is_reward_claimed, TournamentManager::IsRewardClaimed());
	set_displayed(m_display_percentile_top_one, percentile == Percentile::TopOne);

	if (m_widget_league) m_widget_league->show(TournamentManager::ActiveLeague());
	UIHelper::populate(m_widget_reward_current, TournamentManager::get_reward(percentile));
	if (m_widget_reward_next) // TopOne has no better bucket, which dismisses the widget
		m_widget_reward_next->populate(
		    TournamentManager::get_reward(EnumHelper::get_percentile_above(percentile)));

	const engine::ValueList name{TournamentReward::get_display_name(percentile)};
	UIHelper::set_loc(m_label_congrats, "DESCRIPTION_TOURNAMENT_CONGRATS", name);
	UIHelper::set_loc(m_label_reward, "LABEL_TOURNAMENT_REWARD", name);
}

double ScreenTournamentLeaderboard::get_timer_seconds(Label) { return TournamentManager::SecondsRemaining(); }

// ---- Taps

void ScreenTournamentLeaderboard::on_friends_click()
{
	if (m_is_friends_tab_open) return;
	// Without a login the tap leads to connecting, and this method leaves the global tab selected.
	QVFacebookManager::IsLoggedIn() ? populate_friends() : on_facebook_connect_click();
}

void ScreenTournamentLeaderboard::on_global_click()
{
	if (m_is_friends_tab_open) populate_global();
}

void ScreenTournamentLeaderboard::on_animals_click()
{
	PopupManager::show<PopupAnimalTournament>({UISource::ScreenTournamentLeaderboardButtonAnimals});
}

void ScreenTournamentLeaderboard::on_rewards_click()
{
	ScreenManager::show<ScreenTournamentRewards>({UISource::ScreenTournamentLeaderboardButtonRewards});
}

} // namespace game
