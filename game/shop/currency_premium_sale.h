// A timed sale on the real-money products.
#pragma once

#include "engine/core/event.h"
#include "engine/values/date.h"
#include "game/base/listening.h"

namespace game {

// The sale runs until END_DATE for players who meet its requirements. Nothing is saved.
class CurrencyPremiumSale : public StaticListening<CurrencyPremiumSale> {
public:
	static inline engine::Date END_DATE; // In the past: a build that is to run a sale sets a later date.
	static constexpr int32_t LEVEL_REQUIREMENT = 9;
	static constexpr double SECONDS_NEW_USER_RESTRICTION = 604'800;
	static constexpr double SECONDS_WARNING = 900;
	static constexpr double SECONDS_PULSE_UI = 30;

	// Only setup() raises it; a sale that the player reaches by levelling up starts silently.
	static inline engine::Event<> on_currency_premium_sale_start_event;

	static void setup();
	static void check_requirements();
	static bool AreRequirementsMet() { return s_are_requirements_met; }
	static engine::Date EndDate() { return s_end_date; }
	static double EndTime() { return s_end_time; } // seconds on the game clock
	static double SecondsRemaining();              // negative after the end
	static bool IsAvailable() { return SecondsRemaining() > 0; }

private:
	static inline engine::Date s_end_date;
	static inline double s_end_time = 0;
	static inline bool s_are_requirements_met = false;
};

} // namespace game
