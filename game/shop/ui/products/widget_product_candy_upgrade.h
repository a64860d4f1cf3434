// Sells the upgrade of a candy box.
#pragma once

#include "game/enums/ui_source.h"
#include "game/shop/ui/products/widget_product_standard.h"
#include "game/util/ptr.h"

namespace game {

class VideoOfferCandyBoxUpgrade;

class WidgetProductCandyUpgrade : public WidgetProductStandard {
	COMPONENT(WidgetProductCandyUpgrade, WidgetProductStandard)

	using WidgetProductStandard::populate;
	void populate(ProductBase* product,
	              const Ptr<VideoOfferCandyBoxUpgrade>& offer); // the offer names the box
	bool is_product_valid(const ProductBase* product) const override;
	game::UISource UISource() const override { return game::UISource::WidgetProductCandyUpgrade; }
	void purchase(const Arguments& arguments) override;

private:
	Ptr<VideoOfferCandyBoxUpgrade> m_offer;
};

} // namespace game
