// Enrolling in a tournament, the player's league, and its rewards.
#include "game/events/tournament/tournament_manager.h"

#include "framework/accounts/user_ids.h"
#include "framework/runtime/diagnostics/debug_manager.h"
#include "game/animals/habitats/lineage_manager.h"
#include "game/economy/profit/profit_manager.h"
#include "game/economy/wallet/currency_delta.h"
#include "game/economy/wallet/currency_texts.h"
#include "game/enums/ui_source.h"
#include "game/events/tournament/restful_server_call.h"
#include "game/events/tournament/tournament_emulator.h"
#include "game/events/tournament/tournament_save.h"
#include "game/rewards/reward_bundle.h"
#include "game/rewards/reward_manager.h"
#include "game/ui/base/popup_base.h"
#include "game/util/enum_list.h"

#include <utility>

namespace game {

using hadrix::UserIDs;
using hadrix::UserIDType;

// Takes a player from wishing to take part, through enrolment and a league, to the reward. State
// is split between TournamentSave and the statics s_active_tournament_id, s_definition and
// s_active_league. A request stores a pending id, assigns a league and sends a server call, whose
// reply reaches enroll() through on_enroll_result(); while emulating, enroll() is called directly.
// enroll() resets the saved score and stores the id that makes the player enrolled. Leagues and
// rewards are both looked up in s_definition, so that has to be found first.
static constexpr double DELAY_RESEND_ENROLLMENT = 60; // seconds

// Server calls carry this id as user_id, so a player without one is not offered enrolment.
static bool has_player_id() { return !UserIDs::get_user_id(UserIDType::PlayerID).empty(); }

// ---- Enrollment

std::string TournamentManager::TournamentID() { return TournamentSave::id; }
// Holds the tournament asked for but not yet joined. enroll() empties it, which also stops further
// enrolment requests.
std::string TournamentManager::TournamentPending() { return TournamentSave::pending; }

// Enrolment is a comparison, not a flag, so a new active id ends the old enrolment by itself. The
// empty test is needed because two empty ids would compare equal.
bool TournamentManager::IsEnrolled()
{
	return !s_active_tournament_id.empty() && s_active_tournament_id == TournamentSave::id.get();
}

bool TournamentManager::is_enroll_available(LineageType lineage_type)
{
	if (IsEmulating()) return true;
	// A query with a side effect: without an active id it runs process_out_of_sync() before it
	// answers false.
	if (s_active_tournament_id.empty()) {
		process_out_of_sync();
		return false;
	}
	// LineageType::Invalid stands for no preference and skips the lineage test.
	return !IsEnrolled() && (lineage_type == LineageType::Invalid || lineage_type == ActiveLineageType()) &&
	       has_player_id();
}

// Confirming a name is the player's request to take part.
void TournamentManager::on_popup_dismiss_listener(PopupBase* popup)
{
	if (popup && popup->DismissSource() == UISource::PopupTournamentUserNameButtonConfirm)
		on_player_complete_listener(/*is_reset=*/true, CurrencyDelta());
}

void TournamentManager::on_player_complete_listener(bool is_reset, const CurrencyDelta&)
{
	// The lineage being played must be the tournament's own, so a reset in another lineage enrolls
	// nobody.
	if (!is_reset || ActiveLineageType() != LineageManager::ActiveLineageType() || IsEnrolled() ||
	    !has_player_id())
		return;
	// Must be set before the request, because send_enrollment() returns at once when nothing is
	// pending. The league comes first too, since its tier and sub-tier are sent along.
	TournamentSave::pending = s_active_tournament_id;
	assign_league();
	if (IsEmulating())
		enroll(TournamentEmulator::TOURNAMENT_ID);
	else
		send_enrollment();
}

void TournamentManager::send_enrollment()
{
	if (TournamentPending().empty() || IsEmulating()) return;
	send_server_call(RESTfulActionType::TournamentEnroll,
	                 {{"country_id", "NA"},
	                  {"tier_type", EnumHelper::get_string(CurrentTierType())},
	                  {"sub_tier", EnumHelper::get_string(CurrentSubTier())},
	                  {"display_name", UserIDs::get_user_id(UserIDType::Username)}},
	                 &on_enroll_result);
	// Scheduled without waiting for the reply. If it leads back here after a successful enrolment,
	// the emptied pending id ends the cycle.
	wait_to_call(&on_wait_to_send_enrollment, s_wait_to_send_enrollment, DELAY_RESEND_ENROLLMENT);
}

void TournamentManager::on_enroll_result(Relay& relay)
{
	// The token in the reply becomes the saved tournament id. A failed call, or a token that is
	// not text, leaves the pending id in place for another attempt.
	const RESTfulServerCall* const call = validate_response(relay);
	if (const std::string* const token = call ? call->get_response("token").get_if<std::string>() : nullptr)
		enroll(*token);
}

void TournamentManager::enroll(const std::string& tournament_id)
{
	// A second or late reply must not wipe a score that is already running, nor start one after
	// the active phase.
	if (IsEnrolled() || FeatureState() != FeatureState::Active) return;
	const LineageType lineage = ActiveLineageType();
	// This moves the old percentile into previous_percentile, so that value is overwritten
	// afterwards; in the other order the last tournament's percentile could return.
	set_Percentile(Percentile::TopHundred);
	TournamentSave::profit_start(lineage) = 0;
	TournamentSave::previous_friend_index = DEFAULT_FRIEND_INDEX;
	TournamentSave::previous_percentile = Percentile::TopHundred;
	TournamentSave::id = tournament_id;
	TournamentSave::pending = "";
	// Written directly because set_ProfitPerSecondMax() accepts only higher values and would
	// ignore a reset to 0.
	TournamentSave::profit_max(lineage) = 0;
	// The previous tournament may have ended in this same run, without a set-up to clear its values.
	TournamentSave::is_reward_claimed = false;
	TournamentSave::date_cached(lineage) = s_dates.active;

	if (!s_active_league) assign_league();
	rebuild_emulated_contestants();
	on_tournament_enroll_event();
}

// ---- Leagues

TierType TournamentManager::CurrentTierType() { return TournamentSave::tier_type(ActiveLineageType()); }
// Tier and sub-tier are saved per lineage, so another active lineage brings its own league with
// it.
SubTier TournamentManager::CurrentSubTier() { return TournamentSave::sub_tier(ActiveLineageType()); }

engine::Date TournamentManager::get_date_cached(LineageType lineage_type)
{
	return lineage_type == LineageType::Invalid ? engine::Date()
	                                            : TournamentSave::date_cached(lineage_type).get();
}

std::string TournamentManager::ActiveLeagueName()
{
	if (!s_active_league) return {};
	return StringHelper::build_string(s_active_league->TierType(), s_active_league->SubTier());
}

LineageType TournamentManager::find_available_lineage()
{
	// The order of the enum decides when several lineages are available.
	for (const LineageType lineage : EnumList::all<LineageType>())
		if (is_lineage_available(lineage)) return lineage;
	return LineageType::Invalid;
}

// Gives null both before the data is there and when no definition has this lineage. Null entries
// in the list are skipped.
Ptr<TournamentDefinition> TournamentManager::get_definition(LineageType lineage_type)
{
	if (!Data()) return nullptr;
	for (const Ptr<TournamentDefinition>& definition : Data()->m_tournament_definitions)
		if (definition && definition->LineageType() == lineage_type) return definition;
	return nullptr;
}

Ptr<TournamentLeauge> TournamentManager::get_current_league(LineageType lineage_type)
{
	const Ptr<TournamentDefinition> definition = get_definition(lineage_type);
	if (lineage_type == LineageType::Invalid || !definition) return nullptr;
	// Uses the saved league of the lineage asked for, so it also works for one that is not active.
	return definition->get_league(TournamentSave::tier_type(lineage_type),
	                              TournamentSave::sub_tier(lineage_type));
}

void TournamentManager::assign_definition(Ptr<TournamentDefinition> definition)
{
	// A definition of another lineage is discarded, and the lookup below finds the right one.
	// Passing null asks for that lookup directly.
	if (definition && definition->LineageType() != ActiveLineageType()) definition = nullptr;
	if (ActiveLineageType() == LineageType::Invalid) TournamentSave::lineage_type = find_available_lineage();
	s_definition = definition ? std::move(definition) : get_definition(ActiveLineageType());
	s_active_league = s_definition ? s_definition->get_league(CurrentTierType(), CurrentSubTier()) : nullptr;
}

// Returns the league that suits the player now, which may be lower than the saved one, or null.
static Ptr<TournamentLeauge> find_league(const TournamentDefinition& definition)
{
	const TierType debug_tier = TournamentManager::DebugTierType;
	const SubTier debug_sub_tier = TournamentManager::DebugSubTier;
	// Both debug values have to be set; one alone is ignored.
	if (hadrix::DebugManager::IsDebugBuild() && debug_tier != TierType::Invalid &&
	    debug_sub_tier != SubTier::Invalid)
		return definition.get_league(debug_tier, debug_sub_tier);
	// The tournament's own best counts once it is above 0; until then the general maximum from
	// ProfitManager stands in.
	const double best = TournamentManager::ProfitPerSecondMax();
	return definition.get_league(best > 0 ? best : ProfitManager::MaxProfitPerSecond());
}

void TournamentManager::assign_league()
{
	if (!s_definition) assign_definition(nullptr);
	if (s_definition) {
		const Ptr<TournamentLeauge> candidate = find_league(*s_definition);
		// Saves only a higher league, so a weaker profit cannot demote the player.
		if (candidate && candidate->is_above(CurrentTierType(), CurrentSubTier())) {
			TournamentSave::tier_type(ActiveLineageType()) = candidate->TierType();
			TournamentSave::sub_tier(ActiveLineageType()) = candidate->SubTier();
		}
		// Read back from the saved values rather than taken from the candidate, which may be the
		// lower of the two.
		s_active_league = s_definition->get_league(CurrentTierType(), CurrentSubTier());
	}
	rebuild_emulated_contestants();
	// Raised even if the league did not change or no definition was found, so it does not by
	// itself mean a promotion.
	on_tournament_assign_league_event();
}

// ---- Rewards

bool TournamentManager::IsRewardClaimed() { return TournamentSave::is_reward_claimed; }

Ptr<TournamentReward> TournamentManager::get_unclaimed_reward()
{
	if (!IsEnrolled() || FeatureState() != FeatureState::Concluding || IsRewardClaimed()) return nullptr;
	return get_reward(Percentile());
}

bool TournamentManager::claim_reward()
{
	const Ptr<TournamentReward> reward = get_unclaimed_reward();
	if (!reward) return false;
	const Ptr<RewardBundle> bundle = RewardManager::create_rewards(reward->Pool(), RewardSource::Tournament);
	// Set before the payout, so that a second call made while claim() runs finds no unclaimed
	// reward.
	TournamentSave::is_reward_claimed = true;
	if (bundle) bundle->claim();
	return true;
}

Ptr<TournamentReward> TournamentManager::get_reward(game::Percentile percentile)
{
	return get_reward(s_active_league, percentile);
}

Ptr<TournamentReward> TournamentManager::get_reward(const Ptr<TournamentLeauge>& league,
                                                    game::Percentile percentile)
{
	return s_definition ? s_definition->get_reward(league, percentile) : nullptr;
}

Ptr<TournamentReward> TournamentManager::get_reward(LineageType lineage_type,
                                                    const Ptr<TournamentLeauge>& league,
                                                    game::Percentile percentile)
{
	// Looks in the given lineage's definition, whereas the overloads above use the active one.
	const Ptr<TournamentDefinition> definition = get_definition(lineage_type);
	return definition ? definition->get_reward(league, percentile) : nullptr;
}

const TournamentRewards& TournamentManager::get_rewards(const Ptr<TournamentLeauge>& league)
{
	// The result is a reference, so the fallback is a static array that outlives the call; a local
	// one would dangle.
	return s_definition ? s_definition->get_rewards(league) : TournamentReward::EMPTY_ARRAY;
}

} // namespace game
