/*
 * Presents the tournament's current state in one popup and leads on to its animals, leaderboard
 * and rewards. show_if_pending() uses up the pending flag and decides whether there is anything to
 * show. on_show_start() picks the display for the state and compares the league with the one
 * remembered for this lineage, and on_dismiss_start() remembers the league for the next
 * comparison.
 */
#include "game/events/tournament/ui/popup_tournament_state.h"

#include "engine/ui/label.h"
#include "engine/values/format.h"
#include "game/enums/ui_source.h"
#include "game/events/tournament/tournament_manager.h"
#include "game/events/tournament/ui/popup_animal_tournament.h"
#include "game/events/tournament/ui/screen_tournament_leaderboard.h"
#include "game/events/tournament/ui/screen_tournament_rewards.h"
#include "game/events/tournament/ui/widget_tournament_league.h"
#include "game/events/tournament/ui/widget_tournament_reward.h"
#include "game/ui/helpers/ui_helper_displays.h"
#include "game/ui/helpers/ui_helper_labels.h"
#include "game/ui/managers/popup_manager.h"
#include "game/ui/managers/screen_manager.h"
#include "game/ui/managers/ui_template_manager.h"
#include "game/util/enum_helper.h"

#include <utility>

namespace game {

using UIHelper::set_displayed;

bool PopupTournamentState::show_if_pending(UISource source)
{
	// The flag is cleared before the other tests, so a request that cannot be shown is dropped
	// rather than kept for later.
	if (!std::exchange(IsPending(), false) || !UITemplateManager::has_template(CLASS_NAME)) return false;
	const FeatureState state = TournamentManager::FeatureState();
	// Once the reward is claimed, a concluding tournament has nothing left to tell.
	const bool is_over = state == FeatureState::Concluding && TournamentManager::IsRewardClaimed();
	if (state == FeatureState::Invalid || is_over) return false;
	PopupManager::show<PopupTournamentState>({source});
	return true;
}

void PopupTournamentState::on_show_start()
{
	PopupBase::on_show_start();
	const std::string lineage = EnumHelper::get_string(TournamentManager::ActiveLineageType());
	// The keys depend on the lineage and must be set before the previous league is read below, or
	// the comparison would use another entry.
	m_previous_tier_type.set_key(engine::format(SAVE_KEY_TIER_TYPE, lineage));
	m_previous_sub_tier.set_key(engine::format(SAVE_KEY_SUB_TIER, lineage));

	const FeatureState state = TournamentManager::FeatureState();
	const Ptr<TournamentLeauge> league = TournamentManager::ActiveLeague();
	set_displayed(m_display_preview, state == FeatureState::Preview);
	set_displayed(m_display_active, state == FeatureState::Active);
	set_displayed(m_display_scoring, state == FeatureState::Scoring);
	set_displayed(m_display_concluding, state == FeatureState::Concluding);
	// A promotion shows only when the league is above the one stored at the last dismissal, so the
	// same rise is not announced again.
	set_displayed(m_display_promotion, state == FeatureState::Active && league &&
	                                       league->is_above(PreviousTierType(), PreviousSubTier()));
	// A preview that was still pending when the tournament began is shown to a player who has not enrolled.
	UIHelper::set_loc(m_label_active, TournamentManager::IsEnrolled() ? "DESCRIPTION_TOURNAMENT_ACTIVE"
	                                                                  : "DESCRIPTION_TOURNAMENT");
	UIHelper::set_value(m_label_leauge, TournamentManager::ActiveLeagueName());
	if (m_widget_league) m_widget_league->show(league);
	// Shows the prize of the top bucket, whatever the player's own percentile is.
	if (m_widget_reward) m_widget_reward->populate(TournamentManager::get_reward(Percentile::TopOne));
}

void PopupTournamentState::on_dismiss_start()
{
	PopupBase::on_dismiss_start();
	const Ptr<TournamentLeauge> league = TournamentManager::ActiveLeague();
	// Stored only in the active state, the one in which a promotion is shown, so closing the popup
	// in another state does not use up the news.
	if (!league || TournamentManager::FeatureState() != FeatureState::Active) return;
	m_previous_tier_type = league->TierType();
	m_previous_sub_tier = league->SubTier();
}

void PopupTournamentState::add_listeners()
{
	PopupBase::add_listeners();
	listen<&PopupTournamentState::on_tournament_state_changed_listener>(
	    TournamentManager::on_tournament_state_changed_event);
}

// The label is ignored because every timer here counts down to the same moment.
double PopupTournamentState::get_timer_seconds(Label) { return TournamentManager::SecondsRemaining(); }

void PopupTournamentState::on_animals_click()
{
	dismiss(UISource::PopupTournamentStateButtonAnimals);
	PopupManager::show<PopupAnimalTournament>({UISource::PopupTournamentStateButtonAnimals});
}

void PopupTournamentState::on_claim_click()
{
	// Nothing is paid out here; the click only opens the leaderboard screen.
	dismiss(UISource::PopupTournamentStateButtonClaim);
	ScreenManager::show<ScreenTournamentLeaderboard>({UISource::PopupTournamentStateButtonClaim});
}

void PopupTournamentState::on_rewards_click()
{
	dismiss(UISource::PopupTournamentStateButtonRewards);
	ScreenManager::show<ScreenTournamentRewards>({UISource::PopupTournamentStateButtonRewards});
}

} // namespace game
