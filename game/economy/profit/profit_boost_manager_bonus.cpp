// The bonus that is on offer for one day in every few.
#include "game/economy/profit/profit_boost_manager.h"

#include "framework/runtime/numbers/random_helper.h"
#include "game/app/main.h"
#include "game/base/saved_time.h"
#include "game/economy/profit/profit_boost_bonus.h"
#include "game/economy/profit/profit_boost_record.h"
#include "game/economy/statistics/statistics.h"
#include "game/enums/incent_type.h"
#include "game/util/time_helper.h"

#include <algorithm>
#include <cmath>

namespace game {

using Boost = ProfitBoostRecord;
using State = ProfitBoostBonusState;

static constexpr double BONUS_SECONDS = TimeHelper::SECONDS_IN_DAYS_01;

// Ordered from lowest to highest, because raise_forced_tier steps to the next entry. s_bonus
// points into this vector, so it must not grow or be reordered while an offer is open.
static std::vector<ProfitBoostBonus> s_bonuses = {
    {TierType::Bronze, 98}, {TierType::Silver, 97}, {TierType::Gold, 96}, {TierType::Platinum, 95}};
// Not saved; after a restart select_bonus finds it again from the saved tier.
static const ProfitBoostBonus* s_bonus = nullptr; // on offer
static TierType s_debug_tier = TierType::Invalid;
// The opening time of the current or next offer. It stays unchanged while the offer is open, and
// the closing time is derived from it.
static SavedTime s_time_bonus_available{
    "ProfitBoostManager::TimeBonusAvailable",
    within(ProfitBoostManager::BONUS_COOLDOWN_DAYS_MAX* TimeHelper::SECONDS_IN_DAYS_01)};
static Saved<TierType> s_tier{"ProfitBoostManager::BonusTierType", TierType::Invalid};
// A player who never used a bonus is offered the next higher tier each time.
static Saved<TierType> s_tier_forced{"ProfitBoostManager::BonusTierTypeForced", TierType::Bronze};

static const ProfitBoostBonus* find_bonus(TierType tier_type)
{
	const auto found = std::ranges::find(s_bonuses, tier_type, &ProfitBoostBonus::TierType);
	return found != s_bonuses.end() ? &*found : nullptr;
}

static void raise_forced_tier()
{
	const ProfitBoostBonus* const forced = find_bonus(s_tier_forced);
	// Bronze leads to Silver, then Gold, then Platinum, where it stays.
	if (forced && forced != &s_bonuses.back()) s_tier_forced = std::next(forced)->TierType();
}

void ProfitBoostManager::setup()
{
	add_listeners();
	// A new player waits 3 to 7 days for the first offer.
	if (!s_time_bonus_available.is_stored()) expire_bonus(/*increment_time=*/true);
	clamp_time();
	select_bonus();
	if (!s_bonus) schedule_bonus_change();
}

// ---- Queries

const ProfitBoostBonus* ProfitBoostManager::ProfitBoostBonus() { return s_bonus; }
double ProfitBoostManager::TimeBonusAvailable() { return s_time_bonus_available; }
void ProfitBoostManager::set_DebugBonusTierType(TierType tier_type) { s_debug_tier = tier_type; }

double ProfitBoostManager::SecondsUntilBonusAvailable()
{
	return std::max(0.0, TimeBonusAvailable() - Main::CurrentTime());
}

double ProfitBoostManager::SecondsRemainingBonus()
{
	// Counts to the closing time even before the offer opens: two days ahead of it, the result is
	// three days.
	return std::max(0.0, TimeBonusAvailable() + BONUS_SECONDS - Main::CurrentTime());
}

State ProfitBoostManager::get_bonus_state(LineageType lineage_type)
{
	const Boost* const boost = Boost::find(lineage_type);
	// Without an offer the stored state is ignored, so a leftover Active or Available cannot make
	// get_bonus_tier dereference a null s_bonus.
	return boost && s_bonus ? boost->bonus_state.get() : State::Invalid;
}

void ProfitBoostManager::set_bonus_state(LineageType lineage_type, State state)
{
	if (Boost* const boost = Boost::find(lineage_type)) boost->bonus_state = state;
}

TierType ProfitBoostManager::get_bonus_tier(LineageType lineage_type)
{
	const State state = get_bonus_state(lineage_type);
	return state == State::Active || state == State::Available ? s_bonus->TierType() : TierType::Invalid;
}

// ---- Opening and closing the offer

void ProfitBoostManager::schedule_bonus_change()
{
	if (s_bonus)
		wait_to_call([] { expire_bonus(/*increment_time=*/true); }, s_wait_to_expire_bonus,
		             SecondsRemainingBonus());
	else
		wait_to_call(select_bonus, s_wait_to_select_bonus, SecondsUntilBonusAvailable());
}

void ProfitBoostManager::expire_bonus(bool increment_time)
{
	s_tier = TierType::Invalid;
	s_bonus = nullptr;
	if (increment_time) {
		const float days = hadrix::RandomHelper::random(BONUS_COOLDOWN_DAYS_MIN, BONUS_COOLDOWN_DAYS_MAX);
		// The wait is in whole days from now: a draw of 4.6 becomes 5. A boost running with the
		// bonus does not have its coefficient recomputed here.
		s_time_bonus_available = Main::CurrentTime() + std::nearbyint(days) * TimeHelper::SECONDS_IN_DAYS_01;
	}
	for (const LineageType lineage_type : Boost::lineages()) set_bonus_state(lineage_type, State::Invalid);
	if (increment_time) schedule_bonus_change(); // A session may last until the next offer.
	on_profit_boost_bonus_expired_event();
}

// Runs at setup and when the opening timer fires. An offer missed by more than a day is replaced
// by a later one, one still ahead is waited for, and one in its day is opened or, after a restart,
// restored.
void ProfitBoostManager::select_bonus()
{
	s_bonus = nullptr;
	if (TimeBonusAvailable() < Main::CurrentTime() - BONUS_SECONDS)
		return expire_bonus(/*increment_time=*/true);
	if (TimeBonusAvailable() > Main::CurrentTime()) { // The timer was early, or the offer was postponed.
		expire_bonus(/*increment_time=*/false);
		return schedule_bonus_change();
	}

	const bool is_never_used = Statistics::get_num_profit_boost_bonus() == 0;
	// The exchange uses the forced debug tier up, so it affects one selection; it also overrides a
	// saved tier.
	if (find_bonus(s_debug_tier)) s_tier = std::exchange(s_debug_tier, TierType::Invalid);
	if (s_tier == TierType::Invalid && is_never_used && find_bonus(s_tier_forced)) s_tier = s_tier_forced;

	const game::ProfitBoostBonus* bonus = find_bonus(s_tier);
	if (!bonus) {
		// Resets the lineages' states so that each can use the new offer; the opening time is
		// kept.
		expire_bonus(/*increment_time=*/false);
		bonus = WeightedObjectHelper::get_random_weighted_entry(s_bonuses);
	}
	if (!bonus || bonus->Value() <= MULTIPLIER_BASE) return;
	s_tier = bonus->TierType();
	// Must precede the loop: with s_bonus null every state reads as Invalid, and a lineage that
	// had used the offer would get it again after a restart.
	s_bonus = bonus;

	bool is_new_offer = false;
	for (const LineageType lineage_type : Boost::lineages()) {
		if (get_bonus_state(lineage_type) != State::Invalid) continue;
		set_bonus_state(lineage_type, State::Available);
		is_new_offer = true;
	}
	// A restored offer does not count as new, so restarting the game does not skip a tier.
	if (is_new_offer && is_never_used) raise_forced_tier();
	schedule_bonus_change();
	on_profit_boost_bonus_available_event();
}

// ---- A player who watches videos or buys gems has the next offer postponed

void ProfitBoostManager::on_incent_complete_listener(IncentType incent_type, int32_t points)
{
	// An open offer is not cut short. Otherwise the wait is drawn again from now, so an offer due
	// in an hour moves 3 to 7 days away.
	if (points > 0 && incent_type != IncentType::Invalid && !s_bonus) expire_bonus(/*increment_time=*/true);
}

void ProfitBoostManager::on_product_currency_premium_purchased_listener()
{
	if (!s_bonus) expire_bonus(/*increment_time=*/true);
}

} // namespace game
