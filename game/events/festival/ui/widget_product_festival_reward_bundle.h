// Sells a festival's crate, and draws and presents it once it is bought.
#pragma once

#include "game/enums/purchase_type.h"
#include "game/shop/ui/products/widget_product_standard.h"

namespace game {

class ProductFestivalRewardBundle;

// Every visible widget of the bought product draws a crate, so show exactly one for each product.
class WidgetProductFestivalRewardBundle : public WidgetProductStandard {
	COMPONENT(WidgetProductFestivalRewardBundle, WidgetProductStandard)

	static game::UISource get_ui_source(game::TierType tier_type); // Invalid unless bronze, silver or gold

	bool is_product_valid(const ProductBase* product) const override;
	game::UISource UISource() const override;
	void purchase(const Arguments& arguments) override;

protected:
	void add_listeners() override;
	std::string get_probability_info(bool hide_zero_weights) const override;
	void set_price_text() override;

private:
	void on_product_purchased_listener(ProductFestivalRewardBundle& product, const CurrencyDelta&,
	                                   PurchaseType, ValidationBehavior*);
};

} // namespace game
