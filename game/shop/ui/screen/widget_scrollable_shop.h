// One section of the shop: its header, its footer, or a title and up to two rows.
#pragma once

#include "game/enums/shop_category.h"
#include "game/shop/product_queries.h"
#include "game/shop/ui/screen/widget_shop_row.h"
#include "game/ui/base/widget_data_base.h"
#include "game/ui/lists/widget_scrollable.h"
#include "game/util/ptr.h"

#include <array>

namespace game {

class WidgetShopHeader : public WidgetBase {
	COMPONENT(WidgetShopHeader, WidgetBase)
};

class WidgetShopFooter : public WidgetBase {
	COMPONENT(WidgetShopFooter, WidgetBase)
	FIELDS(m_label_description)

	void refresh() override;

private:
	Label m_label_description; // promises animals of new habitats while there are any
};

class WidgetScrollableShop : public WidgetScrollable {
	COMPONENT(WidgetScrollableShop, WidgetScrollable)
	FIELDS(m_display_category, m_label_category, m_icon_category, m_attach_points, m_displays_row, m_gap)

	static constexpr int32_t NUM_COLUMNS = 3;
	static constexpr int32_t NUM_ROWS = 2;
	static constexpr int32_t MAX_PRODUCTS = NUM_COLUMNS * NUM_ROWS;

	// A section's two categories, with the products that they had when it was made.
	class WidgetData : public WidgetDataBase {
	public:
		WidgetData(ShopCategory first, ShopCategory second);

		int32_t NumProducts() const { return int32_t(Products_00.size() + Products_01.size()); }
		bool contains(ShopCategory category) const;
		bool contains(const ProductBase* product) const;
		bool contains(ProductType type) const;
		bool contains(ProductTypeIAP type) const;
		bool contains(std::string_view text) const; // in the type, offer name or offer id of a gem product

		WidgetShopRow::ProductList Products_00;
		WidgetShopRow::ProductList Products_01;
		std::array<ShopCategory, NUM_ROWS> ShopCategories;
	};

	Entry Data() const override { return m_data; }
	void populate(const Entry& data) override; // anything but a WidgetData dismisses the section
	void refresh() override;
	float Height() const override;
	std::string get_category_text() const; // the title; empty if the section has none

	// ---- Look-ups; they return null when nothing matches
	WidgetProductBase* get_widget(const ProductBase* product) const;
	WidgetShopRow* get_row(ShopCategory category) const;
	template<class T> T* get_widget(ShopCategory category) const
	{
		return dynamic_cast<T*>(get_row(category));
	}
	template<class T> WidgetProductBase* get_widget() const // the first that shows a product of class T
	{
		for (const auto& row : m_widgets_show_row)
			if (WidgetProductBase* const widget = row ? row->template get_widget<T>() : nullptr)
				return widget;
		return nullptr;
	}

private:
	void clear_widgets();
	void add_row(size_t index);

	engine::Ref<engine::SceneObject> m_display_category;
	Label m_label_category;
	engine::Ref<WidgetImage> m_icon_category;
	List<engine::SceneObject> m_attach_points; // by row
	List<engine::SceneObject> m_displays_row;  // by row
	float m_gap = 0;                           // units below the title and below each row
	engine::Ref<WidgetShopFooter> m_widget_footer;
	engine::Ref<WidgetShopHeader> m_widget_header;
	List<WidgetShopRow> m_widgets_show_row;
	Ptr<WidgetData> m_data;
};

} // namespace game
