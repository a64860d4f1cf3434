/*
 * Prices missing coins in gems by the time the player would need to earn them.
 */
#include "game/shop/products/currencies/product_currency_soft_exchange.h"

#include "framework/services/variables/ab_variables.h"
#include "game/economy/profit/profit_manager.h"
#include "game/enums/currency_source.h"

#include <cmath>

namespace game {

using hadrix::ABVariables;

// The root makes large shortfalls cheaper per coin. At 100 coins per second, 720000 coins take
// 7200 seconds; with 72 seconds per gem and an exponent of 2, the price is the square root of 100,
// or 10 gems.
double ProductCurrencySoftExchange::get_currency_premium_conversion(double shortfall)
{
	// Written as a negation so that a NaN shortfall also gets no price.
	if (!(shortfall > 0)) return -1;
	// The minimum of 1 avoids a division by zero for a player without profit.
	const double seconds = shortfall / std::max(1.0, ProfitManager::MaxProfitPerSecondNoTimedBonus());
	const double seconds_per_gem =
	    std::max(1.f, ABVariables::PRODUCT_CURRENCY_SOFT_EXCHANGE_CONVERSION_SECONDS.Value());
	const double exponent =
	    std::max(1.f, ABVariables::PRODUCT_CURRENCY_SOFT_EXCHANGE_CONVERSION_EXPONENT.Value());
	return std::clamp(std::ceil(std::pow(seconds / seconds_per_gem, 1 / exponent)), 1.0, DEFAULT_PRICE);
}

double ProductCurrencySoftExchange::get_currency_premium_conversion() const
{
	return get_currency_premium_conversion(Shortfall());
}

CurrencySource ProductCurrencySoftExchange::CurrencySource() const
{
	return game::CurrencySource::ProductCurrencySoftExchange;
}

void ProductCurrencySoftExchange::send_product_purchased_event(const game::CurrencyDelta& price,
                                                               ValidationBehavior* source,
                                                               const Arguments& arguments)
{
	on_product_currency_soft_exchange_purchased_event(*this, price, get_purchase_type(arguments), source);
}

} // namespace game
