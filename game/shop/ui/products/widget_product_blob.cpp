#include "game/shop/ui/products/widget_product_blob.h"

#include "game/shop/products/product_standard.h"
#include "game/shop/products/real_money/product_currency_premium.h"
#include "game/ui/helpers/ui_helper_lists.h"
#include "game/util/quib_helper.h"

namespace game {

ProductBase* WidgetProductBlob::Product() const { return m_product.get(); }

void WidgetProductBlob::populate(ProductBase* product)
{
	m_product = product;
	UIHelper::populate(m_widgets_product, nullptr);
	if (!product) return dismiss();
	if (m_widget_product_currency_premium)
		m_widget_product_currency_premium->populate(dynamic_cast<ProductCurrencyPremium*>(product));
	if (!QuibHelper::is_any_non_null(m_widgets_product)) return;
	if (const Widget widget = choose_widget(*product)) {
		widget->populate(product);
		// Its own refresh comes a frame later. Until then, it would have the texts of its last product.
		widget->refresh();
	}
	show();
}

WidgetProductBlob::Widget WidgetProductBlob::choose_widget(const ProductBase& product) const
{
	const auto* const standard = dynamic_cast<const ProductStandard*>(&product);
	switch (standard ? standard->ProductType() : ProductType::Invalid) {
	case ProductType::Animal: return m_widget_product_animal;
	case ProductType::AnimalGacha: return m_widget_product_animal_gacha;
	case ProductType::Candy: return m_widget_product_candy;
	case ProductType::CurrencySoft: return m_widget_product_currency_soft;
	case ProductType::CurrencySoftExchange: return m_widget_product_currency_soft_exchange;
	case ProductType::CurrencyTreat: return m_widget_product_currency_treat;
	case ProductType::Egg: return m_widget_product_egg;
	case ProductType::EggHybrid: return m_widget_product_egg_hybrid;
	case ProductType::RewardBundle: return m_widget_product_reward_bundle;
	case ProductType::TokenGacha: return m_widget_product_token_gacha;
	default: return QuibHelper::first_non_null(m_widgets_product);
	}
}

WidgetProductBase* WidgetProductBlob::get_widget(const ProductBase* product) const
{
	for (const auto& widget : m_widgets_product)
		if (product && widget && widget->Product() == product) return widget.get();
	return nullptr;
}

} // namespace game
