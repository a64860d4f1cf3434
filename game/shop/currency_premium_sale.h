// A limited time in which gems cost less.
#pragma once

namespace game {

// Placeholder: the sale never runs.
class CurrencyPremiumSale {
public:
	static bool IsAvailable() { return false; }
	static double SecondsRemaining() { return 0; }
};

} // namespace game
