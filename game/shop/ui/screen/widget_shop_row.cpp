#include "game/shop/ui/screen/widget_shop_row.h"

namespace game {

void WidgetShopRow::populate(const ProductList& products)
{
	m_products = products;
	if (m_products.empty()) return dismiss();
	for (size_t i = 0; i < m_widgets_product.size(); ++i)
		if (m_widgets_product[i])
			m_widgets_product[i]->populate(i < m_products.size() ? m_products[i] : nullptr);
	show();
}

void WidgetShopRow::refresh()
{
	WidgetBase::refresh();
	for (const auto& slot : m_widgets_product)
		if (slot) slot->refresh();
}

WidgetProductBase* WidgetShopRow::get_widget(const ProductBase* product) const
{
	for (const auto& slot : m_widgets_product)
		if (WidgetProductBase* const widget = slot ? slot->get_widget(product) : nullptr) return widget;
	return nullptr;
}

} // namespace game
