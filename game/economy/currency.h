// One currency in the player's purse.
#pragma once

#include "engine/core/event.h"
#include "game/enums/currency_source.h"

namespace game {

class Currency {
public:
	static inline engine::Event<Currency&, double, CurrencySource> on_currency_premium_changed_event;
};

} // namespace game
