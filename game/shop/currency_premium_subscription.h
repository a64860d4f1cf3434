// The period of the gem subscription and its daily payout.
#pragma once

#include "engine/core/event.h"
#include "game/base/saved_time.h"
#include "game/save/saved.h"

namespace game {

// A period allows one collection on each of 30 game days; a missed day is not made up. Times are seconds on
// the game clock.
class CurrencyPremiumSubscription {
public:
	static constexpr double BASE_AMOUNT_DAILY = 75;
	static constexpr int32_t NUM_DAYS = 30;
	static constexpr int32_t LEVEL_REQUIREMENT = 5; // It is sold only below this level.

	static inline engine::Event<> on_currency_premium_subscription_start_event; // also after an extension
	static inline engine::Event<> on_currency_premium_subscription_end_event;   // the last day was collected

	static void start();   // Begins a period, or extends the running one.
	static void collect(); // Pays the day's gems and VIP points; does nothing unless CanCollect().

	static bool IsAvailable(); // for sale
	static bool CanCollect();
	static double SecondsRemaining(); // negative after the end
	static double DaysRemaining();    // whole days
	static double SecondsUntilCollect();
	static double AmountPerDay();
	static double AmountTotal() { return AmountPerDay() * NUM_DAYS; }

	static double EndTime() { return s_end_time; }
	static void set_EndTime(double time) { s_end_time = time; }
	static double CollectTime() { return s_collect_time; }
	static void set_CollectTime(double time) { s_collect_time = time; }

	// ---- Totals of all periods
	static double AmountCollected() { return s_amount_collected; }
	static void set_AmountCollected(double amount) { s_amount_collected = amount; }
	static double CollectedDays() { return s_collected_days; }
	static void set_CollectedDays(double days) { s_collected_days = days; }

private:
	static inline SavedTime s_end_time{"PremiumSubscription::EndTime", unlimited};
	static inline SavedTime s_collect_time{"PremiumSubscription::CollectTime", by_next_reset};
	static inline Saved<double> s_amount_collected{"PremiumSubscription::CollectedAmount", 0, {.min = 0}};
	static inline Saved<double> s_collected_days{"PremiumSubscription::CollectedDays", 0, {.min = 0}};
};

} // namespace game
