// The amount that rises from an animal when it has earned.
#pragma once

#include "game/economy/ui/flyoff_currency.h"

namespace game {

class FlyoffTextUpMaturation : public FlyoffTextUpCurrency {
	COMPONENT(FlyoffTextUpMaturation, FlyoffTextUpCurrency)

	void populate(const engine::Value& data) override; // The Rarity whose colours the text takes.
};

// Used while the animal's feed boost runs; only its template differs.
class FlyoffTextUpMaturationFeedBoost : public FlyoffTextUpMaturation {
	COMPONENT(FlyoffTextUpMaturationFeedBoost, FlyoffTextUpMaturation)
};

} // namespace game
