// Gems for money.
#pragma once

#include "engine/core/event.h"

namespace game {

class ValidationBehavior;
enum class PurchaseType : int32_t;

class ProductCurrencyPremium {
public:
	double get_amount() const { return 0; } // Placeholder: the gems that it grants.
	static inline engine::Event<ProductCurrencyPremium&, PurchaseType, ValidationBehavior* /*source*/>
	    on_product_currency_premium_purchased_event;
};

} // namespace game
