#include "game/shop/ui/products/widget_product_currency_treat.h"

#include "game/economy/ui/widget_currency_treat_info.h"
#include "game/shop/products/currencies/product_currency_treat.h"

namespace game {

bool WidgetProductCurrencyTreat::is_product_valid(const ProductBase* product) const
{
	return dynamic_cast<const ProductCurrencyTreat*>(product);
}

void WidgetProductCurrencyTreat::populate(ProductBase* product)
{
	WidgetProductStandard::populate(product);
	if (m_widget_currency_treat_info)
		m_widget_currency_treat_info->populate(get_product<ProductCurrencyTreat>());
}

} // namespace game
