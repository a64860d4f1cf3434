#include "game/shop/ui/screen/widget_shop_row_pack.h"

#include "game/shop/products/real_money/product_pack.h"

namespace game {

void WidgetShopRowPack::populate(const ProductList& products)
{
	WidgetShopRow::populate(products);
	ProductBase* const first = products.empty() ? nullptr : products.front();
	if (m_widget_pack) m_widget_pack->populate(dynamic_cast<ProductPack*>(first));
}

void WidgetShopRowPack::refresh()
{
	if (m_widget_pack) m_widget_pack->refresh();
}

WidgetProductBase* WidgetShopRowPack::get_widget(const ProductBase* product) const
{
	return product && m_widget_pack && m_widget_pack->Product() == product ? m_widget_pack.get() : nullptr;
}

} // namespace game
