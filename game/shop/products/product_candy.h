// Candies for sale.
#pragma once

#include "engine/core/event.h"
#include "game/board/candy_definition.h"
#include "game/enums/currency_type.h"
#include "game/enums/purchase_type.h"

#include <cmath>
#include <memory>

namespace game {

class Candy;
class CurrencyDelta;
class ValidationBehavior;

class ProductCandy {
public:
	// Gives 0 without a definition or for a currency other than Soft. The total is rounded up
	// once, not per candy: a base price of 2.5 for 3 candies makes 7.5 and costs 8, not 9.
	static double calculate_price_amount(const std::shared_ptr<CandyDefinition>& definition,
	                                     CurrencyType type, int32_t num_candy)
	{
		if (!definition || type != CurrencyType::Soft) return 0;
		return std::ceil(definition->PriceCurrencySoftBase() * num_candy);
	}

	static inline engine::Event<ProductCandy&, const std::shared_ptr<Candy>&, const CurrencyDelta& /*price*/,
	                            PurchaseType, ValidationBehavior* /*source*/>
	    on_product_candy_purchased_event;
};

} // namespace game
