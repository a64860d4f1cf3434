/*
 * Decides whether the toast is shown, which of its displays are up and where a tap leads.
 * refresh() dismisses the toast when is_relevant() finds no reason for it; otherwise it sets the
 * displays from the manager's lineage, waiting flag and state, and restarts the timer. A change of
 * state starts the pulse, which ends when a tap opens something in the right lineage or when the
 * prize has been claimed. on_click() depends on the order of its tests, since each one rules out
 * cases for those after it.
 */
#include "game/events/tournament/ui/toast_tournament_timer.h"

#include "engine/content/texts.h"
#include "engine/motion/tween.h"
#include "engine/ui/label.h"
#include "engine/values/format.h"
#include "framework/services/session/network_state_manager.h"
#include "game/animals/habitats/lineage_manager.h"
#include "game/enums/ui_source.h"
#include "game/events/tournament/tournament_manager.h"
#include "game/events/tournament/ui/popup_tournament_state.h"
#include "game/events/tournament/ui/screen_tournament_launcher.h"
#include "game/events/tournament/ui/screen_tournament_leaderboard.h"
#include "game/hud/screens/screen_map.h"
#include "game/text/string_cache.h"
#include "game/ui/helpers/ui_helper_displays.h"
#include "game/ui/helpers/ui_helper_labels.h"
#include "game/ui/helpers/ui_helper_motion.h"
#include "game/ui/managers/popup_manager.h"
#include "game/ui/managers/screen_manager.h"
#include "game/ui/popups/popup_confirmation.h"
#include "game/ui/popups/popup_no_internet.h"

namespace game {

using hadrix::NetworkStateManager;
using UIHelper::set_displayed;

static constexpr UISource SOURCE = UISource::ToastTournamentTimer;
static constexpr float DELAY_TIMER_REFRESH = 5; // seconds, while the manager waits for the server

bool ToastTournamentTimer::is_relevant()
{
	// A wait that is still running keeps the toast whatever the state or the connection, so it is
	// tested first.
	if (m_remaining_wait > 0) return true;
	const FeatureState state = TournamentManager::FeatureState();
	if (state == FeatureState::Invalid || !NetworkStateManager::isConnected()) return false;
	if (state == FeatureState::Preview || state == FeatureState::Active) return true;
	// Preview and Active concern everybody, but the later states matter only to those who took
	// part.
	if (!TournamentManager::IsEnrolled()) return false;
	// An unclaimed prize keeps the toast in every lineage. After the claim it stays only in the
	// tournament's own lineage.
	return !TournamentManager::IsRewardClaimed() ||
	       LineageManager::ActiveLineageType() == TournamentManager::ActiveLineageType();
}

void ToastTournamentTimer::refresh()
{
	if (!is_relevant()) return dismiss();
	const bool is_wrong_lineage =
	    TournamentManager::find_available_lineage() != LineageManager::ActiveLineageType();
	const bool is_waiting = TournamentManager::IsWaitingForServer();
	// Exactly one of these three displays is on. A wrong lineage comes before waiting, and waiting
	// before the default: with both a wrong lineage and a running request, only
	// m_display_wrong_lineage shows.
	set_displayed(m_display_wrong_lineage, is_wrong_lineage);
	set_displayed(m_display_waiting_for_server, !is_wrong_lineage && is_waiting);
	set_displayed(m_display_default, !is_wrong_lineage && !is_waiting);

	const FeatureState state = TournamentManager::FeatureState();
	set_displayed(m_display_preview, state == FeatureState::Preview);
	set_displayed(m_display_active, state == FeatureState::Active);
	set_displayed(m_display_scoring, state == FeatureState::Scoring);
	set_displayed(m_display_concluding, state == FeatureState::Concluding);
	set_displayed(m_display_available, !TournamentManager::IsEnrolled());
	set_displayed(m_display_enrolled, TournamentManager::IsEnrolled());

	const bool is_claimed = TournamentManager::IsRewardClaimed();
	UIHelper::set_loc(m_label_concluding, is_claimed ? "LABEL_TOURNAMENT_RESULTS" : "LABEL_CLAIM_PRIZES");
	if (state == FeatureState::Concluding && is_claimed) toggle_pulse(false);
	// Asks again until the wait is over, since the waiting flag decides which display is up.
	if (is_waiting) wait_to_refresh(DELAY_TIMER_REFRESH);
	start_timer(m_label_timer);
}

double ToastTournamentTimer::get_timer_seconds(Label) { return TournamentManager::SecondsRemaining(); }

void ToastTournamentTimer::toggle_pulse(bool is_on)
{
	if (is_on)
		UIHelper::play(m_tween_pulse);
	else
		UIHelper::reset(m_tween_pulse, /*is_relative=*/false);
}

void ToastTournamentTimer::add_listeners()
{
	ToastBase::add_listeners();
	listen<&ToastTournamentTimer::on_tournament_state_changed_listener>(
	    TournamentManager::on_tournament_state_changed_event);
}

void ToastTournamentTimer::on_tournament_state_changed_listener()
{
	// The pulse goes on before refresh(), which has the last word: in Concluding with a claimed
	// prize it turns the pulse off again. In the other order the toast would keep pulsing with
	// nothing left to collect.
	toggle_pulse(true);
	refresh();
}

// ---- Taps

static void ask_to_switch(LineageType lineage)
{
	// Puts the name of the lineage to switch to into a text, for the title as well as the
	// description.
	const auto text = [&](const char* key) {
		return engine::format(engine::Texts::get(key), StringCache::DISPLAY_NAMES_LINEAGE_TYPE[lineage]);
	};
	PopupManager::show<PopupConfirmation>(
	    {text("TITLE_TOURNAMENT_LAUNCHER"), text("DESCRIPTION_TOURNAMENT_WRONG_LINEAGE"),
	     engine::Callback(&ToastTournamentTimer::on_switch_lineage_confirm), SOURCE});
}

void ToastTournamentTimer::on_click()
{
	ToastBase::on_click();
	if (TournamentManager::IsWaitingForServer()) return;
	if (!NetworkStateManager::isConnected()) return PopupManager::show<PopupNoInternet>({SOURCE});
	const LineageType lineage = TournamentManager::find_available_lineage();
	const FeatureState state = TournamentManager::FeatureState();
	if (lineage == LineageType::Invalid || state == FeatureState::Invalid) return;
	// Tested before the lineage, so that the preview can be opened from any lineage.
	if (state == FeatureState::Preview) return PopupManager::show<PopupTournamentState>({SOURCE});
	// Returns before the pulse is stopped, so the toast can go on pulsing until the player has
	// switched and tapped again.
	if (lineage != LineageManager::ActiveLineageType()) return ask_to_switch(lineage);

	// During Scoring everyone gets the popup, enrolled or not. In the other states that get this
	// far, enrollment chooses between the leaderboard and the launcher.
	if (state == FeatureState::Scoring)
		PopupManager::show<PopupTournamentState>({SOURCE});
	else if (TournamentManager::IsEnrolled())
		ScreenManager::show<ScreenTournamentLeaderboard>({SOURCE});
	else
		ScreenManager::show<ScreenTournamentLauncher>({SOURCE});
	toggle_pulse(false);
}

void ToastTournamentTimer::on_switch_lineage_confirm()
{
	// Looked up again and not taken from the tap, because the tournament may have moved on while
	// the confirmation was open. If no lineage is available, or the player is already in it,
	// nothing happens.
	const LineageType lineage = TournamentManager::find_available_lineage();
	ScreenMap* const map = ScreenManager::get<ScreenMap>();
	if (lineage == LineageType::Invalid || lineage == LineageManager::ActiveLineageType() || !map) return;
	map->switch_lineage(lineage);
	LineageManager::set_active_lineage(lineage);
}

} // namespace game
