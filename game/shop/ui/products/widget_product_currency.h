// Sells any product that grants a currency.
#pragma once

#include "game/enums/ui_source.h"
#include "game/shop/ui/products/widget_product_standard.h"

namespace game {

class WidgetProductCurrency : public WidgetProductStandard {
	COMPONENT(WidgetProductCurrency, WidgetProductStandard)

	void refresh() override;
	bool is_product_valid(const ProductBase* product) const override;
	game::UISource UISource() const override { return game::UISource::Invalid; }
};

} // namespace game
