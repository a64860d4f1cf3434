#include "game/shop/ui/products/widget_product_currency_soft_exchange.h"

#include "game/shop/products/currencies/product_currency_soft_exchange.h"

namespace game {

void WidgetProductCurrencySoftExchange::populate(ProductBase* product)
{
	const auto* const exchange = dynamic_cast<const ProductCurrencySoftExchange*>(product);
	m_shortfall = exchange ? exchange->Shortfall() : 0;
	WidgetProductCurrency::populate(product);
}

void WidgetProductCurrencySoftExchange::populate(ProductCurrencySoftExchange* product, double shortfall)
{
	m_shortfall = shortfall;
	WidgetProductCurrency::populate(product);
	if (!product || !(shortfall > 0)) return object().set_active(false);
	refresh_price();
}

bool WidgetProductCurrencySoftExchange::is_product_valid(const ProductBase* product) const
{
	return dynamic_cast<const ProductCurrencySoftExchange*>(product);
}

void WidgetProductCurrencySoftExchange::refresh_price()
{
	if (auto* const product = get_product<ProductCurrencySoftExchange>()) product->set_Shortfall(m_shortfall);
}

} // namespace game
