// Base of the products that sell exactly the amount of a currency that the player lacks.
#pragma once

#include "game/enums/product_type_iap.h"
#include "game/shop/products/currencies/product_currency.h"

namespace game {

class ProductCurrencyExchange : public ProductCurrency {
	COMPONENT(ProductCurrencyExchange, ProductCurrency)

	static constexpr double DEFAULT_PRICE = 20000; // the highest price, in gems
	static constexpr ProductTypeIAP DEFAULT_PRODUCT = ProductTypeIAP::CurrencyPremium_20000_USD100;

	double Shortfall() const { return m_shortfall; }
	void set_Shortfall(double shortfall); // refreshes the product if the value changes
	void refresh_delta() { set_currency_amount(m_shortfall); }
	void refresh_price() override;
	virtual double get_currency_premium_conversion() const = 0; // the gem price of the shortfall

protected:
	void refresh_currency_delta() override { refresh_delta(); }

private:
	double m_shortfall = 0;
};

} // namespace game
