// Sells the doubled welcome-back reward.
#pragma once

#include "game/enums/ui_source.h"
#include "game/shop/ui/products/widget_product_standard.h"

namespace game {

class WidgetProductWelcomeBack : public WidgetProductStandard {
	COMPONENT(WidgetProductWelcomeBack, WidgetProductStandard)

	void populate(ProductBase* product) override; // makes the product pay twice the offline profit
	bool is_product_valid(const ProductBase* product) const override;
	game::UISource UISource() const override { return game::UISource::WidgetProductWelcomeBack; }
};

} // namespace game
