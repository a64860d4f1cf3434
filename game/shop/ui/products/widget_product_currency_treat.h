// Sells treats.
#pragma once

#include "game/shop/ui/products/widget_product_standard.h"

namespace game {

class WidgetCurrencyTreatInfo;

class WidgetProductCurrencyTreat : public WidgetProductStandard {
	COMPONENT(WidgetProductCurrencyTreat, WidgetProductStandard)
	FIELDS(m_widget_currency_treat_info)

	void populate(ProductBase* product) override;
	bool is_product_valid(const ProductBase* product) const override;

private:
	engine::Ref<WidgetCurrencyTreatInfo> m_widget_currency_treat_info;
};

} // namespace game
