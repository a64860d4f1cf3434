// Treats for sale.
#pragma once

#include "game/enums/currency_source.h"
#include "game/shop/products/currencies/product_currency.h"

namespace game {

// Only the name, the source and type tags, the confirmation texts and the event are particular to
// treats; the rest is inherited.
class ProductCurrencyTreat : public ProductCurrency {
	COMPONENT(ProductCurrencyTreat, ProductCurrency)

	static inline PurchasedEvent<ProductCurrencyTreat> on_product_currency_treat_purchased_event;

	void localize_strings() override;
	game::CurrencySource CurrencySource() const override
	{
		// Goes into the price whenever ProductStandard builds one in refresh_price() or
		// setup_price().
		return game::CurrencySource::ProductCurrencyTreat;
	}
	game::ProductType ProductType() const override { return game::ProductType::CurrencyTreat; }
	// With both texts empty, the generic sentence with name and price is not shown.
	std::string ConfirmDescription_00() const override { return {}; }
	std::string ConfirmDescription_01() const override { return {}; }

protected:
	void send_product_purchased_event(const game::CurrencyDelta& price, ValidationBehavior* source,
	                                  const Arguments& arguments) override;
};

} // namespace game
