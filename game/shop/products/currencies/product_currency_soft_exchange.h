// Sells the coins that the player lacks for a purchase, priced in gems by the time it takes to earn them.
#pragma once

#include "game/shop/products/currencies/product_currency_exchange.h"

namespace game {

class ProductCurrencySoftExchange : public ProductCurrencyExchange {
	COMPONENT(ProductCurrencySoftExchange, ProductCurrencyExchange)

	static inline PurchasedEvent<ProductCurrencySoftExchange>
	    on_product_currency_soft_exchange_purchased_event;

	// Returns a whole number of gems from 1 to DEFAULT_PRICE, or -1 if nothing is lacking.
	static double get_currency_premium_conversion(double shortfall);
	double get_currency_premium_conversion() const override;
	game::CurrencySource CurrencySource() const override;
	game::ProductType ProductType() const override { return game::ProductType::CurrencySoftExchange; }

protected:
	void send_product_purchased_event(const game::CurrencyDelta& price, ValidationBehavior* source,
	                                  const Arguments& arguments) override;
};

} // namespace game
