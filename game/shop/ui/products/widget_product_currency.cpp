#include "game/shop/ui/products/widget_product_currency.h"

#include "game/shop/products/currencies/product_currency.h"
#include "game/ui/helpers/ui_helper_labels.h"

namespace game {

void WidgetProductCurrency::refresh()
{
	WidgetProductStandard::refresh(); // hides the widget if it has no product, and writes the price
	if (const ProductCurrency* const product = get_product<ProductCurrency>())
		UIHelper::set_value(m_label_amount, product->CurrencyDelta(), 0);
}

bool WidgetProductCurrency::is_product_valid(const ProductBase* product) const
{
	return dynamic_cast<const ProductCurrency*>(product);
}

} // namespace game
