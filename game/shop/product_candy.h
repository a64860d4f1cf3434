// Candies for sale.
#pragma once

#include "game/board/candy_definition.h"
#include "game/enums/currency_type.h"

#include <cmath>
#include <memory>

namespace game {

class ProductCandy {
public:
	// Rounds the total up once, not per candy: at a base price of 2.5, three candies cost 8, not
	// 9. Other currencies give 0.
	static double calculate_price_amount(const std::shared_ptr<CandyDefinition>& definition,
	                                     CurrencyType type, int32_t num_candy)
	{
		if (!definition || type != CurrencyType::Soft) return 0;
		return std::ceil(definition->PriceCurrencySoftBase() * num_candy);
	}
};

} // namespace game
