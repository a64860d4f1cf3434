#include "game/shop/ui/screen/widget_scrollable_shop.h"

#include "engine/ui/label.h"
#include "engine/values/format.h"
#include "game/animals/habitats/habitat_manager.h"
#include "game/resources/resource_manager.h"
#include "game/shop/product_manager.h"
#include "game/shop/ui/screen/widget_shop_row_offerwall.h"
#include "game/shop/ui/screen/widget_shop_row_pack.h"
#include "game/shop/ui/screen/widget_shop_row_video.h"
#include "game/text/string_cache.h"
#include "game/ui/helpers/ui_helper_displays.h"
#include "game/ui/helpers/ui_helper_labels.h"
#include "game/ui/managers/ui_template_manager.h"
#include "game/ui/widgets/widget_image.h"
#include "game/util/quib_helper.h"

#include <algorithm>

namespace game {

using QuibHelper::contains_product;
using Section = WidgetScrollableShop::WidgetData;

// ---- The record

Section::WidgetData(ShopCategory first, ShopCategory second)
    : Products_00(ProductManager::get_products(first)),
      Products_01(ProductManager::get_products(second)),
      ShopCategories{first, second}
{}

bool Section::contains(ShopCategory category) const { return std::ranges::count(ShopCategories, category); }

bool Section::contains(const ProductBase* product) const
{
	return std::ranges::count(Products_00, product) || std::ranges::count(Products_01, product);
}

bool Section::contains(ProductType type) const
{
	return contains_product(Products_00, type) || contains_product(Products_01, type);
}

bool Section::contains(ProductTypeIAP type) const
{
	return contains_product(Products_00, type) || contains_product(Products_01, type);
}

bool Section::contains(std::string_view text) const
{
	return contains_product(Products_00, text) || contains_product(Products_01, text);
}

// ---- The footer

void WidgetShopFooter::refresh()
{
	UIHelper::set_loc(m_label_description, HabitatManager::is_last_acquired() ? "DESCRIPTION_SHOP_FOOTER_LAST"
	                                                                          : "DESCRIPTION_SHOP_FOOTER");
}

// ---- Showing a record

static std::string_view get_row_class(ShopCategory category)
{
	using enum ShopCategory;
	switch (category) {
	case Animal_00:
	case Animal_01: return WidgetShopRowAnimal::CLASS_NAME;
	case CurrencyPremium_00:
	case CurrencyPremium_01: return WidgetShopRowCurrencyPremium::CLASS_NAME;
	case CurrencySoft_00:
	case CurrencySoft_01: return WidgetShopRowCurrencySoft::CLASS_NAME;
	case Offerwall: return WidgetShopRowOfferwall::CLASS_NAME;
	case Pack:
	case PackFestival: return WidgetShopRowPack::CLASS_NAME;
	case RewardBundle: return WidgetShopRowRewardBundle::CLASS_NAME;
	case Video: return WidgetShopRowVideo::CLASS_NAME;
	default: return WidgetShopRow::CLASS_NAME;
	}
}

static const char* get_category_sprite(ShopCategory category)
{
	using enum ShopCategory;
	switch (category) {
	case Animal_00: return "paws";
	case CurrencyPremium_00: return "gem";
	case CurrencySoft_00: return "coin";
	default: return "gift";
	}
}

// Returns an inactive instance, or null if the class has no template.
template<class T> static T* create(engine::SceneObject& parent, std::string_view class_name = T::CLASS_NAME)
{
	const ResourceID* const id = UITemplateManager::get_resource_id(class_name);
	return id ? ResourceManager::create<T>(*id, &parent) : nullptr;
}

void WidgetScrollableShop::populate(const Entry& data)
{
	m_data = std::dynamic_pointer_cast<WidgetData>(data);
	UIHelper::set_displayed(m_displays_row, false);
	clear_widgets();
	if (!m_data) return dismiss();

	if (m_data->contains(ShopCategory::Header)) m_widget_header = create<WidgetShopHeader>(object());
	UIHelper::set_displayed(m_widget_header, true);
	for (size_t index = 0; index < NUM_ROWS; ++index) add_row(index);
	if (m_data->contains(ShopCategory::Footer)) m_widget_footer = create<WidgetShopFooter>(object());
	UIHelper::set_displayed(m_widget_footer, true);

	const std::string title = get_category_text();
	UIHelper::set_value(m_label_category, title);
	if (m_icon_category) m_icon_category->set_sprite(get_category_sprite(m_data->ShopCategories[0]));
	UIHelper::set_displayed(m_display_category, !title.empty());
	show();
}

void WidgetScrollableShop::clear_widgets()
{
	const auto give_back = [](const auto& widget) {
		if (widget) widget->return_to_pool(/*send_to_recycling=*/true);
	};
	for (const auto& row : std::exchange(m_widgets_show_row, {})) give_back(row);
	give_back(std::exchange(m_widget_header, nullptr));
	give_back(std::exchange(m_widget_footer, nullptr));
}

void WidgetScrollableShop::add_row(size_t index)
{
	using enum ShopCategory;
	const ShopCategory category = m_data->ShopCategories[index];
	if (QuibHelper::is_any_equal(category, Header, Footer, Invalid)) return;
	if (index >= m_attach_points.size() || !m_attach_points[index]) return;
	if (index >= m_displays_row.size() || !m_displays_row[index]) return;
	WidgetShopRow* const row = create<WidgetShopRow>(*m_attach_points[index], get_row_class(category));
	if (!row) return;
	m_displays_row[index]->set_active(true);
	m_widgets_show_row.emplace_back(row);
	row->populate(index == 0 ? m_data->Products_00 : m_data->Products_01);
}

std::string WidgetScrollableShop::get_category_text() const
{
	using enum ShopCategory;
	if (!m_data) return {};
	const auto [first, second] = m_data->ShopCategories;
	if (QuibHelper::is_any_equal(first, Invalid, Header, Footer, Pack, PackFestival)) return {};
	const std::string name = StringCache::DISPLAY_NAMES_SHOP_CATEGORY[first];
	if (second == Invalid) return name;
	const std::string other = StringCache::DISPLAY_NAMES_SHOP_CATEGORY[second];
	return other == name ? name : engine::format("{0} & {1}", {name, other});
}

void WidgetScrollableShop::refresh()
{
	for (const auto& row : m_widgets_show_row)
		if (row) row->refresh();
}

float WidgetScrollableShop::Height() const
{
	if (!m_data) return 0;
	const auto height_of = [](SceneNode node, float gap) {
		const auto box = node && node->active_self() ? node->get<engine::UIWidget>() : nullptr;
		return box ? box->height() + gap : 0;
	};
	float height =
	    height_of(m_widget_header, 0) + height_of(m_widget_footer, 0) + height_of(m_display_category, m_gap);
	for (const auto& row : m_widgets_show_row) height += height_of(row, m_gap);
	return height;
}

// ---- Look-ups

WidgetProductBase* WidgetScrollableShop::get_widget(const ProductBase* product) const
{
	for (const auto& row : m_widgets_show_row)
		if (WidgetProductBase* const widget = row ? row->get_widget(product) : nullptr) return widget;
	return nullptr;
}

WidgetShopRow* WidgetScrollableShop::get_row(ShopCategory category) const
{
	if (!m_data) return nullptr;
	const auto& categories = m_data->ShopCategories;
	const size_t index = size_t(std::ranges::find(categories, category) - categories.begin());
	return index < m_widgets_show_row.size() ? m_widgets_show_row[index].get() : nullptr;
}

} // namespace game
