#include "game/shop/ui/screen/widget_shop_row_offerwall.h"

#include "game/ads/ui/widget_offerwall.h"

namespace game {

void WidgetShopRowOfferwall::populate(const ProductList&)
{
	if (m_widget_offerwall) m_widget_offerwall->populate(m_incent_type);
	show();
}

void WidgetShopRowOfferwall::refresh()
{
	WidgetShopRow::refresh();
	if (m_widget_offerwall) m_widget_offerwall->refresh();
}

} // namespace game
