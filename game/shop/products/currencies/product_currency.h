// Base of the products that grant one currency for a price in another.
#pragma once

#include "game/shop/products/product_standard.h"

namespace game {

class ProductCurrency : public ProductStandard {
	COMPONENT(ProductCurrency, ProductStandard)
	FIELDS(m_currency_delta)

	void refresh() override;
	void localize_strings() override;
	std::string ConfirmDescription_01() const override;

	// ---- What a purchase grants
	const game::CurrencyDelta& CurrencyDelta() const { return m_currency_delta; }
	double CurrencyAmount() const { return m_currency_delta.Amount(); }
	game::CurrencyType CurrencyType() const { return m_currency_delta.CurrencyType(); }
	bool IsCurrencySoft() const { return m_currency_delta.IsCurrencySoft(); }

protected:
	virtual void refresh_currency_delta() {}
	void set_currency_amount(double amount); // keeps the currency and stamps the product's source
	bool prepare_purchase(const Arguments& arguments) override;
	bool deliver(const Arguments& arguments, Arguments& goods) override;

private:
	std::string get_currency_text() const;

	game::CurrencyDelta m_currency_delta;
};

} // namespace game
