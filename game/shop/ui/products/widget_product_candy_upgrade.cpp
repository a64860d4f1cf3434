#include "game/shop/ui/products/widget_product_candy_upgrade.h"

#include "game/ads/video_offer.h"
#include "game/board/candy_box.h"
#include "game/shop/products/candies/product_candy_upgrade.h"

namespace game {

void WidgetProductCandyUpgrade::populate(ProductBase* product, const Ptr<VideoOfferCandyBoxUpgrade>& offer)
{
	populate(product);
	m_offer = offer;
}

bool WidgetProductCandyUpgrade::is_product_valid(const ProductBase* product) const
{
	return dynamic_cast<const ProductCandyUpgrade*>(product);
}

void WidgetProductCandyUpgrade::purchase(const Arguments& arguments)
{
	WidgetProductStandard::purchase({m_offer ? m_offer->CandyBox : nullptr, arguments});
}

} // namespace game
