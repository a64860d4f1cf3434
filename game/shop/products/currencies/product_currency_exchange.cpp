/*
 * Sells a missing amount of currency for gems, and refreshes the product whenever that amount
 * changes.
 */
#include "game/shop/products/currencies/product_currency_exchange.h"

namespace game {

void ProductCurrencyExchange::set_Shortfall(double shortfall)
{
	if (std::exchange(m_shortfall, shortfall) != shortfall) refresh();
}

void ProductCurrencyExchange::refresh_price()
{
	m_price = {game::CurrencyType::Premium, get_currency_premium_conversion(), CurrencySource()};
}

} // namespace game
