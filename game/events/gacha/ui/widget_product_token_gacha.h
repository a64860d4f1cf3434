// Sells gacha tokens.
#pragma once

#include "game/shop/ui/products/widget_product_currency.h"

namespace game {

class WidgetProductTokenGacha : public WidgetProductCurrency {
	COMPONENT(WidgetProductTokenGacha, WidgetProductCurrency)

	// Returns Invalid unless the product sells 1, 3, 5 or 10 tokens.
	static game::UISource get_ui_source(const ProductBase* product);
	game::UISource UISource() const override { return get_ui_source(Product()); }
	bool is_product_valid(const ProductBase* product) const override;
};

} // namespace game
