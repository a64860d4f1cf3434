// A row of the shop: the products of one category, side by side.
#pragma once

#include "game/shop/ui/products/widget_product_blob.h"

namespace game {

class WidgetShopRow : public WidgetBase {
	COMPONENT(WidgetShopRow, WidgetBase)
	FIELDS(m_widgets_product)

	using ProductList = std::vector<ProductBase*>;

	// Fills the slots in order and empties those that are left. An empty list dismisses the row.
	virtual void populate(const ProductList& products);
	void refresh() override;
	const ProductList& Products() const { return m_products; }

	virtual WidgetProductBase* get_widget(const ProductBase* product) const; // null if it is not shown
	template<class T> WidgetProductBase* get_widget() const // the first that shows a product of class T
	{
		for (const auto& slot : m_widgets_product)
			if (WidgetProductBase* const widget = slot ? slot->template get_widget<T>() : nullptr)
				return widget;
		return nullptr;
	}

private:
	List<WidgetProductBlob> m_widgets_product;
	ProductList m_products;
};

// These kinds exist so that each has a template of its own.
class WidgetShopRowAnimal : public WidgetShopRow {
	COMPONENT(WidgetShopRowAnimal, WidgetShopRow)
};
class WidgetShopRowCurrencyPremium : public WidgetShopRow {
	COMPONENT(WidgetShopRowCurrencyPremium, WidgetShopRow)
};
class WidgetShopRowCurrencySoft : public WidgetShopRow {
	COMPONENT(WidgetShopRowCurrencySoft, WidgetShopRow)
};
class WidgetShopRowRewardBundle : public WidgetShopRow {
	COMPONENT(WidgetShopRowRewardBundle, WidgetShopRow)
};

} // namespace game
