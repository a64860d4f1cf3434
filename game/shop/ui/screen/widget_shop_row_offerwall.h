// The shop's row that leads to the offerwall.
#pragma once

#include "game/enums/incent_type.h"
#include "game/shop/ui/screen/widget_shop_row.h"

namespace game {

class WidgetOfferwall;

class WidgetShopRowOfferwall : public WidgetShopRow {
	COMPONENT(WidgetShopRowOfferwall, WidgetShopRow)
	FIELDS(m_widget_offerwall, m_incent_type)

	void populate(const ProductList& products) override; // ignores the products
	void refresh() override;

private:
	engine::Ref<WidgetOfferwall> m_widget_offerwall;
	IncentType m_incent_type = IncentType::TapjoyShop;
};

} // namespace game
