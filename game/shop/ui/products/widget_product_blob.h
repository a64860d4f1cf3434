// Shows a product of any kind.
#pragma once

#include "game/shop/ui/products/widget_product_base.h"

namespace game {

// Holds one widget for each kind and gives a product to the one that fits. The gem widget must be the first
// of m_widgets_product, which receives every product that has no widget of its own.
class WidgetProductBlob : public WidgetBase {
	COMPONENT(WidgetProductBlob, WidgetBase)
	FIELDS(m_widget_product_animal, m_widget_product_animal_gacha, m_widget_product_candy,
	       m_widget_product_currency_premium, m_widget_product_currency_soft,
	       m_widget_product_currency_soft_exchange, m_widget_product_currency_treat, m_widget_product_egg,
	       m_widget_product_egg_hybrid, m_widget_product_reward_bundle, m_widget_product_token_gacha,
	       m_widgets_product)

	void populate(ProductBase* product); // null dismisses it
	ProductBase* Product() const;
	WidgetProductBase* get_widget(const ProductBase* product) const; // the widget that shows it, or null
	template<class T> WidgetProductBase* get_widget() const // the first that shows a product of class T
	{
		for (const auto& widget : m_widgets_product)
			if (widget && dynamic_cast<T*>(widget->Product())) return widget.get();
		return nullptr;
	}

private:
	using Widget = engine::Ref<WidgetProductBase>;
	Widget choose_widget(const ProductBase& product) const;

	Widget m_widget_product_animal;
	Widget m_widget_product_animal_gacha;
	Widget m_widget_product_candy;
	Widget m_widget_product_currency_premium;
	Widget m_widget_product_currency_soft;
	Widget m_widget_product_currency_soft_exchange;
	Widget m_widget_product_currency_treat;
	Widget m_widget_product_egg;
	Widget m_widget_product_egg_hybrid;
	Widget m_widget_product_reward_bundle;
	Widget m_widget_product_token_gacha;
	std::vector<Widget> m_widgets_product; // all of them
	engine::Ref<ProductBase> m_product;
};

} // namespace game
