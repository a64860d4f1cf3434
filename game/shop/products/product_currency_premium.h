// Gems for money.
#pragma once

#include "engine/core/event.h"

namespace game {

class ProductCurrencyPremium {
public:
	static inline engine::Event<> on_product_currency_premium_purchased_event;
};

} // namespace game
