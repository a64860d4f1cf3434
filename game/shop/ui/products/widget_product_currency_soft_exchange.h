// Sells exactly the coins that the player lacks.
#pragma once

#include "game/enums/ui_source.h"
#include "game/shop/ui/products/widget_product_currency.h"

namespace game {

class ProductCurrencySoftExchange;

class WidgetProductCurrencySoftExchange : public WidgetProductCurrency {
	COMPONENT(WidgetProductCurrencySoftExchange, WidgetProductCurrency)

	void populate(ProductBase* product) override; // for the shortfall that the product holds
	void populate(ProductCurrencySoftExchange* product, double shortfall); // hides it if nothing is lacking
	bool is_product_valid(const ProductBase* product) const override;
	game::UISource UISource() const override { return game::UISource::WidgetProductCurrencySoftExchange; }

protected:
	void refresh_price() override;

private:
	double m_shortfall = 0;
};

} // namespace game
