// A timed sale of premium currency.
#pragma once

#include "engine/core/event.h"

namespace game {

// Placeholder: scheduling the sale is not implemented.
class CurrencyPremiumSale {
public:
	static void check_requirements() {}
	static double SecondsRemaining() { return 0; }
	static bool IsAvailable() { return SecondsRemaining() > 0; }
	static inline engine::Event<> on_currency_premium_sale_start_event;
};

} // namespace game
