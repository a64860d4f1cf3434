// The widgets that sell a spin of the fortune wheel and its tokens.
#pragma once

#include "game/shop/ui/products/widget_product_iap.h"
#include "game/shop/ui/products/widget_product_standard.h"

namespace game {

class ProductFortuneWheel;
class ProductTokenFortuneWheel;

class WidgetProductTokenFortuneWheel : public WidgetProductIAP {
	COMPONENT(WidgetProductTokenFortuneWheel, WidgetProductIAP)

	bool is_product_valid(const ProductBase* product) const override;

protected:
	void set_price_text() override;
};

// Offers the spin while the player has a token, and the token product otherwise.
class WidgetProductFortuneWheel : public WidgetProductStandard {
	COMPONENT(WidgetProductFortuneWheel, WidgetProductStandard)
	FIELDS(m_widget_product_token)

	using WidgetProductStandard::populate;
	void populate(ProductFortuneWheel* product, ProductTokenFortuneWheel* product_token);
	void refresh() override;
	engine::SceneObject* TransformButton(); // the token button while it is active, else the purchase button

private:
	engine::Ref<WidgetProductTokenFortuneWheel> m_widget_product_token;
};

} // namespace game
