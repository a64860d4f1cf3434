// The boost itself, its upgrades and its daily counts.
#include "game/economy/profit/profit_boost_manager.h"

#include "game/ads/incentivize_manager.h"
#include "game/animals/habitats/lineage_manager.h"
#include "game/app/main.h"
#include "game/base/saved_time.h"
#include "game/economy/profit/profit_boost_bonus.h"
#include "game/economy/profit/profit_boost_record.h"
#include "game/economy/wallet/currency_manager.h"
#include "game/enums/currency_source.h"
#include "game/shop/products/real_money/product_currency_premium.h"
#include "game/util/time_helper.h"

#include <algorithm>

namespace game {

using Boost = ProfitBoostRecord;
using Counter = Saved<int32_t> Boost::*;

static constexpr double ACTIVATION_PRICE = 20; // premium currency

static SavedTime s_time_daily_reset{"ProfitBoostManager::TimeDailyReset", by_next_reset};

// Clamps on reading, so a damaged save cannot yield a negative count or a level above its maximum:
// 1200 with a maximum of 999 reads as 999, while the stored value stays. A lineage without a
// record reads as 0.
static int32_t read(LineageType lineage_type, Counter counter, int32_t max)
{
	const Boost* const boost = Boost::find(lineage_type);
	return boost ? std::clamp((boost->*counter).get(), 0, max) : 0;
}

void ProfitBoostManager::add_listeners()
{
	stop_listening();
	listen<&on_incent_complete_listener>(IncentivizeManager::on_incent_complete_event);
	listen<&on_main_unpause_listener>(Main::on_main_unpause_event);
	listen<&on_product_currency_premium_purchased_listener>(
	    ProductCurrencyPremium::on_product_currency_premium_purchased_event);
}

void ProfitBoostManager::on_main_unpause_listener()
{
	// Both waits were worked out before the pause, and the game clock may have moved on since, so
	// they are worked out again from the present time.
	start_coroutine(expiry_routine(), s_coroutine_expiry);
	schedule_bonus_change();
}

// ---- Today's activations

double ProfitBoostManager::TimeDailyReset() { return s_time_daily_reset; }

// No timer triggers the reset. The count getters call this before they read, and clamp_time calls
// it too, so a new day takes effect at the first look.
void ProfitBoostManager::check_daily_reset()
{
	if (s_time_daily_reset > Main::CurrentTime()) return;

	s_time_daily_reset = Main::Midnight();
	// Only the four daily counts are cleared; the upgrade levels stay. The result of find is used
	// unchecked, so every lineage listed here must have a record.
	for (const LineageType lineage_type : Boost::lineages())
		for (const Counter counter :
		     {&Boost::num_additions, &Boost::num_purchases, &Boost::num_tokens, &Boost::num_videos})
			Boost::find(lineage_type)->*counter = 0;
}

static int32_t get_today(LineageType lineage_type, Counter counter)
{
	ProfitBoostManager::check_daily_reset();
	// The cap leaves room for the + 1 in count_today, which would overflow at INT32_MAX.
	return read(lineage_type, counter, INT32_MAX - 1);
}

static int32_t get_remaining(LineageType lineage_type, Counter counter, int32_t limit)
{
	const int32_t done = get_today(lineage_type, counter);
	// Invalid reads as 0 done and would otherwise get the whole limit. With a limit of 6, 4 done
	// leaves 2, and 7 done leaves 0 rather than -1.
	return lineage_type == LineageType::Invalid ? 0 : std::max(0, limit - done);
}

static void count_today(LineageType lineage_type, Counter counter)
{
	// Reading first also applies a due reset. On a new day done is therefore 0 and 1 is stored; a
	// reset after the write would wipe the new count. The lineage must have a record, which
	// activate_boost has checked.
	const int32_t done = get_today(lineage_type, counter);
	Boost::find(lineage_type)->*counter = done + 1;
}

int32_t ProfitBoostManager::get_num_additions_done(LineageType lineage_type)
{
	return get_today(lineage_type, &Boost::num_additions);
}

int32_t ProfitBoostManager::get_num_purchases_made(LineageType lineage_type)
{
	return get_today(lineage_type, &Boost::num_purchases);
}

int32_t ProfitBoostManager::get_num_tokens_used(LineageType lineage_type)
{
	return get_today(lineage_type, &Boost::num_tokens);
}

int32_t ProfitBoostManager::get_num_videos_watched(LineageType lineage_type)
{
	return get_today(lineage_type, &Boost::num_videos);
}

int32_t ProfitBoostManager::get_num_additions_remaining(LineageType lineage_type)
{
	const int32_t remaining = get_remaining(lineage_type, &Boost::num_additions, MAX_ADDITIONS);
	// A boost that is using the bonus reports no additions left, so the bonus is not stretched by
	// callers that respect this count.
	return get_bonus_state(lineage_type) == ProfitBoostBonusState::Active ? 0 : remaining;
}

int32_t ProfitBoostManager::get_num_purchases_remaining(LineageType lineage_type)
{
	return get_remaining(lineage_type, &Boost::num_purchases, MAX_PURCHASES);
}

int32_t ProfitBoostManager::get_num_tokens_remaining(LineageType lineage_type)
{
	return get_remaining(lineage_type, &Boost::num_tokens, MAX_TOKENS);
}

int32_t ProfitBoostManager::get_num_videos_remaining(LineageType lineage_type)
{
	return get_remaining(lineage_type, &Boost::num_videos, MAX_VIDEOS);
}

// ---- The boost

CurrencyDelta ProfitBoostManager::get_activation_price()
{
	const CurrencyDelta token(CurrencyType::TokenProfitBoost, 1, CurrencySource::ProfitBoost);
	if (CurrencyManager::has_amount(token)) return token;
	return {CurrencyType::Premium, ACTIVATION_PRICE, CurrencySource::ProfitBoost};
}

// Starts or extends the boost, counts the activation and restarts the wait for expiry. The daily
// limits are not checked here; callers ask the remaining counts first. A lineage without a record
// is ignored, with no event.
void ProfitBoostManager::activate_boost(LineageType lineage_type, ProfitBoostSource source)
{
	Boost* const boost = Boost::find(lineage_type);
	if (!boost) return;
	// find_next_to_expire skips lineages without this flag, so the boost would never be expired if
	// it were not set.
	boost->is_valid = true;
	if (get_bonus_state(lineage_type) == ProfitBoostBonusState::Available)
		set_bonus_state(lineage_type, ProfitBoostBonusState::Active);

	// Must be read before the effect changes: after start the lineage is active, and a first
	// activation would count as an addition. At duration level 0, a boost with 3600 seconds left
	// is extended by 14400 to 18000.
	const bool is_extension = is_active(lineage_type);
	if (is_extension)
		boost->effect.add_time(get_duration(lineage_type));
	else
		boost->effect.start(get_duration(lineage_type));
	// Needed for an extension too, because a bonus may have opened since the boost began.
	boost->effect.update_coefficient(get_multiplier(lineage_type, /*include_bonus=*/true));

	// The source picks the count, so it has to match what the caller took as the price. An
	// extension counts twice, under its source and as an addition.
	if (source == ProfitBoostSource::Video) count_today(lineage_type, &Boost::num_videos);
	if (source == ProfitBoostSource::TokenProfitBoost) count_today(lineage_type, &Boost::num_tokens);
	if (source == ProfitBoostSource::CurrencyPremium) count_today(lineage_type, &Boost::num_purchases);
	if (is_extension) count_today(lineage_type, &Boost::num_additions);

	// The earlier routine may be waiting for a lineage that ends later than this one.
	start_coroutine(expiry_routine(), s_coroutine_expiry);
	on_profit_boost_activated_event(lineage_type, source);
}

TimedEffect* ProfitBoostManager::get_profit_bonus()
{
	return get_profit_bonus(LineageManager::ActiveLineageType());
}

TimedEffect* ProfitBoostManager::get_profit_bonus(LineageType lineage_type)
{
	Boost* const boost = Boost::find(lineage_type);
	// The effect exists even when no boost is running, so a non-null result does not mean an
	// active boost; is_active tells that.
	return boost ? &boost->effect : nullptr;
}

double ProfitBoostManager::get_seconds_remaining(LineageType lineage_type)
{
	const TimedEffect* const effect = get_profit_bonus(lineage_type);
	return effect ? effect->SecondsRemaining() : 0;
}

double ProfitBoostManager::get_time_end(LineageType lineage_type)
{
	const TimedEffect* const effect = get_profit_bonus(lineage_type);
	return effect ? effect->TimeEnd() : 0;
}

bool ProfitBoostManager::is_expiring(LineageType lineage_type)
{
	// Exactly 300 seconds left already counts as expiring; a boost with no time left does not.
	return is_active(lineage_type) && get_seconds_remaining(lineage_type) <= PROFIT_BOOST_WARNING_TIME;
}

bool ProfitBoostManager::get_boost_is_valid(LineageType lineage_type)
{
	const Boost* const boost = Boost::find(lineage_type);
	return boost && boost->is_valid;
}

void ProfitBoostManager::set_boost_is_valid(LineageType lineage_type, bool is_valid)
{
	if (Boost* const boost = Boost::find(lineage_type)) boost->is_valid = is_valid;
}

// ---- Expiry

// A boost never has more than two durations left, whatever the clock or the save did.
void ProfitBoostManager::clamp_time()
{
	for (const LineageType lineage_type : Boost::lineages()) {
		// At duration level 0 the limit is 2 * 14400 = 28800 seconds, or eight hours.
		const double limit = 2 * get_duration(lineage_type);
		// The pointer needs no check: a lineage without a record has 0 seconds left, and the limit
		// is above that.
		if (get_seconds_remaining(lineage_type) >= limit) get_profit_bonus(lineage_type)->start(limit);
	}
	check_daily_reset();
}

static LineageType find_next_to_expire()
{
	LineageType next = LineageType::Invalid;
	double fewest = TimeHelper::SECONDS_IN_DAYS_07;
	for (const LineageType lineage_type : Boost::lineages()) {
		const double seconds = ProfitBoostManager::get_seconds_remaining(lineage_type);
		// Boosts that ran out while the game was closed are still valid and have the fewest
		// seconds, so they come first. Of two that tie, the earlier in the list wins and the other
		// is found on the next pass.
		if (!ProfitBoostManager::get_boost_is_valid(lineage_type) || seconds >= fewest) continue;
		next = lineage_type;
		fewest = seconds;
	}
	return next;
}

engine::Routine ProfitBoostManager::expiry_routine()
{
	for (;;) {
		// Waiting a frame keeps the expired event out of the call that started the routine;
		// activate_boost can raise its own event first. Several lapsed boosts are expired one per
		// frame.
		co_await engine::next_frame;
		clamp_time();
		const LineageType next = find_next_to_expire();
		// With no valid boost left the routine ends; the next activation or unpause starts
		// another.
		if (next == LineageType::Invalid) co_return;
		while (is_active(next)) co_await engine::after(get_seconds_remaining(next));
		// The wait above repeats until no time is left, so a timer that wakes early does not end
		// the boost.
		expire_profit_boost(next);
	}
}

void ProfitBoostManager::expire_profit_boost(LineageType lineage_type)
{
	// Expired, unlike Invalid, marks the offer as used, so select_bonus does not make it available
	// to this lineage again during the same offer.
	if (get_bonus_state(lineage_type) == ProfitBoostBonusState::Active)
		set_bonus_state(lineage_type, ProfitBoostBonusState::Expired);
	// Cleared before the event, so its listeners read false. If the flag stayed set, the routine
	// would pick the same lineage again.
	set_boost_is_valid(lineage_type, false);
	on_profit_boost_expired_event(lineage_type);
}

// ---- The duration upgrade

double ProfitBoostManager::get_duration_by_level(int32_t level)
{
	// Level 3 lasts 14400 + 3 * 600 = 16200 seconds, or four and a half hours. The level is not
	// clamped here.
	return UPGRADE_DURATION_BASE + UPGRADE_DURATION_INCREMENT * level;
}

double ProfitBoostManager::get_duration(LineageType lineage_type)
{
	return lineage_type == LineageType::Invalid
	           ? 0
	           : get_duration_by_level(get_upgrade_level_duration(lineage_type));
}

double ProfitBoostManager::get_duration_next(LineageType lineage_type)
{
	return lineage_type == LineageType::Invalid
	           ? 0
	           : get_duration_by_level(get_upgrade_level_duration(lineage_type) + 1);
}

CurrencyDelta ProfitBoostManager::get_duration_upgrade_price(LineageType lineage_type)
{
	// The price rises by 1 per level up to the cap: 8 at level 3, and 10 from level 5 on.
	const int32_t price =
	    UPGRADE_DURATION_PRICE + UPGRADE_DURATION_PRICE_INCREMENT * get_upgrade_level_duration(lineage_type);
	return {CurrencyType::Premium, double(std::min(price, UPGRADE_DURATION_MAX_PRICE)),
	        CurrencySource::ProfitBoostUpgradeDuration};
}

int32_t ProfitBoostManager::get_upgrade_level_duration(LineageType lineage_type)
{
	return read(lineage_type, &Boost::level_duration, UPGRADE_DURATION_MAX_LEVEL);
}

void ProfitBoostManager::set_upgrade_level_duration(LineageType lineage_type, int32_t level)
{
	Boost* const boost = Boost::find(lineage_type);
	if (!boost || !boost->has_keys) return;
	boost->level_duration = std::clamp(level, 0, UPGRADE_DURATION_MAX_LEVEL);
	if (is_active(lineage_type)) {
		// A running boost gains the new level's 600 seconds at once. This assumes a step of one
		// level, as upgrade_duration makes.
		boost->effect.add_time(UPGRADE_DURATION_INCREMENT);
		start_coroutine(expiry_routine(), s_coroutine_expiry); // The running one waits for the old end.
	}
	on_profit_boost_upgraded_event(lineage_type);
}

bool ProfitBoostManager::is_upgrade_duration_max(LineageType lineage_type)
{
	return get_upgrade_level_duration(lineage_type) >= UPGRADE_DURATION_MAX_LEVEL;
}

void ProfitBoostManager::upgrade_duration(LineageType lineage_type)
{
	// At the maximum nothing changes and no event is raised, so a caller should check
	// is_upgrade_duration_max before taking the price.
	if (!is_upgrade_duration_max(lineage_type))
		set_upgrade_level_duration(lineage_type, get_upgrade_level_duration(lineage_type) + 1);
}

// ---- The multiplier upgrade

double ProfitBoostManager::get_multiplier_by_level(LineageType lineage_type, int32_t level,
                                                   bool include_bonus)
{
	// Without this an Invalid lineage would get the base multiplier of 2.
	if (lineage_type == LineageType::Invalid) return 0;
	const double base = MULTIPLIER_BASE + level * double(UPGRADE_MULTIPLIER_INCREMENT);
	const bool has_bonus = include_bonus && get_bonus_tier(lineage_type) != TierType::Invalid;
	// A valid tier implies an offer, so the pointer is not null here. The bonus applies only when
	// its value exceeds the base: level 3 gives about 2.3, and Silver raises that to about 11.5.
	return has_bonus && ProfitBoostBonus()->Value() > base ? base * ProfitBoostBonus()->Value() : base;
}

double ProfitBoostManager::get_multiplier(LineageType lineage_type, bool include_bonus)
{
	return get_multiplier_by_level(lineage_type, get_upgrade_level_multiplier(lineage_type), include_bonus);
}

double ProfitBoostManager::get_multiplier_next(LineageType lineage_type)
{
	return get_multiplier_by_level(lineage_type, get_upgrade_level_multiplier(lineage_type) + 1,
	                               /*include_bonus=*/false);
}

CurrencyDelta ProfitBoostManager::get_multiplier_upgrade_price(LineageType lineage_type)
{
	// The same curve as for the duration: level 2 costs 5 + 2 = 7.
	const int32_t price = UPGRADE_MULTIPLIER_PRICE +
	                      UPGRADE_MULTIPLIER_PRICE_INCREMENT * get_upgrade_level_multiplier(lineage_type);
	return {CurrencyType::Premium, double(std::min(price, UPGRADE_MULTIPLIER_MAX_PRICE)),
	        CurrencySource::ProfitBoostUpgradeMultiplier};
}

int32_t ProfitBoostManager::get_upgrade_level_multiplier(LineageType lineage_type)
{
	return read(lineage_type, &Boost::level_multiplier, UPGRADE_MULTIPLIER_MAX_LEVEL);
}

void ProfitBoostManager::set_upgrade_level_multiplier(LineageType lineage_type, int32_t level)
{
	Boost* const boost = Boost::find(lineage_type);
	if (!boost || !boost->has_keys) return;
	boost->level_multiplier = std::clamp(level, 0, UPGRADE_MULTIPLIER_MAX_LEVEL);
	// The new level must be stored first, since get_multiplier reads it back. The end of the boost
	// does not move, so the expiry routine can keep waiting.
	boost->effect.update_coefficient(get_multiplier(lineage_type, /*include_bonus=*/true));
	on_profit_boost_upgraded_event(lineage_type);
}

bool ProfitBoostManager::is_upgrade_multiplier_max(LineageType lineage_type)
{
	return get_upgrade_level_multiplier(lineage_type) >= UPGRADE_MULTIPLIER_MAX_LEVEL;
}

void ProfitBoostManager::upgrade_multiplier(LineageType lineage_type)
{
	if (!is_upgrade_multiplier_max(lineage_type))
		set_upgrade_level_multiplier(lineage_type, get_upgrade_level_multiplier(lineage_type) + 1);
}

} // namespace game
