// A row of the shop that shows one pack.
#pragma once

#include "game/shop/ui/products/widget_product_pack.h"
#include "game/shop/ui/screen/widget_shop_row.h"

namespace game {

class WidgetShopRowPack : public WidgetShopRow {
	COMPONENT(WidgetShopRowPack, WidgetShopRow)
	FIELDS(m_widget_pack)

	void populate(const ProductList& products) override; // shows the first product, if that is a pack
	void refresh() override;
	using WidgetShopRow::get_widget;
	WidgetProductBase* get_widget(const ProductBase* product) const override;
	Label LabelTimer() const { return m_widget_pack ? m_widget_pack->LabelTimer() : nullptr; }

private:
	engine::Ref<WidgetProductPack> m_widget_pack;
};

} // namespace game
