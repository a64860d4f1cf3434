// The shop's sections, and moving between them.
#include "game/shop/ui/screen/screen_shop.h"

#include "engine/ui/touch/late_taps.h"
#include "game/ads/incentivize_manager.h"
#include "game/economy/player/player_manager.h"
#include "game/economy/ui/screen_vip.h"
#include "game/enums/ui_source.h"
#include "game/shop/products/product_standard.h"
#include "game/shop/ui/products/widget_product_currency_soft.h"
#include "game/shop/ui/screen/widget_shop_row_video.h"
#include "game/ui/managers/screen_manager.h"
#include "game/ui/managers/ui_manager.h"
#include "game/util/enum_helper.h"

namespace game {

using WidgetData = WidgetScrollableShop::WidgetData;

// ---- The sections

ScreenShop::Entries ScreenShop::build_data()
{
	using enum ShopCategory;
	const bool has_offerwall = IncentivizeManager::is_available(IncentTypeOfferwall());
	const bool has_video = PlayerManager::Level() >= WidgetShopRowVideo::PlayerLevelRequirement();

	Entries entries{std::make_shared<WidgetData>(Header, Invalid)};
	for (const auto& [first, second] : {std::pair{CurrencyPremium_00, CurrencyPremium_01},
	                                    {CurrencySoft_00, CurrencySoft_01},
	                                    {Animal_00, Animal_01}})
		if (auto section = std::make_shared<WidgetData>(first, second); section->NumProducts() > 0)
			entries.push_back(std::move(section));
	if (has_video)
		entries.push_back(std::make_shared<WidgetData>(Video, has_offerwall ? Offerwall : Invalid));
	else if (has_offerwall)
		entries.push_back(std::make_shared<WidgetData>(Offerwall, Invalid));
	entries.push_back(std::make_shared<WidgetData>(Footer, Invalid));
	IsDataDirty = false;
	return entries;
}

std::vector<ScreenShop::Section> ScreenShop::sections() const
{
	std::vector<Section> all;
	if (m_scroll_view_layout)
		for (const Entry& entry : m_scroll_view_layout->Data())
			all.push_back(std::static_pointer_cast<WidgetData>(entry));
	return all;
}

// A purchase's screen may have led away while the shop was hidden beneath it. That dismisses no shop, so the
// list is rebuilt at every visit.
void ScreenShop::on_show_start()
{
	ScreenScrollable::on_show_start();
	const UISource source = EnumHelper::get_enum(m_show_args, UISource::Invalid);
	if (source != UISource::ScreenManagerResurrect) set_dirty();
}

void ScreenShop::on_dismiss_start()
{
	ScreenScrollable::on_dismiss_start();
	set_dirty();
	WidgetProductCurrencySoft::clear_preview_level();
	for (const Section& section : sections())
		for (const auto* const products : {&section->Products_00, &section->Products_01})
			for (ProductBase* const product : *products)
				if (auto* const standard = dynamic_cast<ProductStandard*>(product))
					standard->set_WasAvailable(true);
}

void ScreenShop::on_main_unpause_listener()
{
	if (!IsInputDisabled() && !UIManager::IsPurchasePending()) wait_to_refresh_end_of_frame();
}

// The offerwall's row goes once the points of its last offer have been collected.
void ScreenShop::on_points_changed_listener()
{
	if (IncentivizeManager::is_available(IncentTypeOfferwall()) !=
	    bool(find_section(ShopCategory::Offerwall)))
		rebuild();
}

void ScreenShop::rebuild()
{
	engine::ignore_late_taps(object()); // sections may come or go, and the others move
	set_dirty();
	wait_to_refresh_end_of_frame();
}

// ---- Finding a section

template<class Target>
static Ptr<WidgetData> find_first(const std::vector<Ptr<WidgetData>>& sections, const Target& target)
{
	for (const Ptr<WidgetData>& section : sections)
		if (section->contains(target)) return section;
	return nullptr;
}

ScreenShop::Section ScreenShop::find_section(const ProductBase* product) const
{
	return product ? find_first(sections(), product) : nullptr;
}

ScreenShop::Section ScreenShop::find_section(const ProductStandard* product) const
{
	return product ? find_section(product->ProductType()) : nullptr;
}

ScreenShop::Section ScreenShop::find_section(ProductType type) const { return find_first(sections(), type); }

ScreenShop::Section ScreenShop::find_section(game::ProductTypeIAP type) const
{
	return find_first(sections(), type);
}

ScreenShop::Section ScreenShop::find_section(ShopCategory category) const
{
	return category == ShopCategory::Invalid ? nullptr : find_first(sections(), category);
}

ScreenShop::Section ScreenShop::find_section(std::string_view text) const
{
	return text.empty() ? nullptr : find_first(sections(), text);
}

ScreenShop::Section ScreenShop::find_target(const Arguments& arguments) const
{
	if (const auto product = QuibHelper::get<ProductBase>(arguments)) return find_section(product.get());
	if (const auto type = EnumHelper::find_enum<ProductType>(arguments)) return find_section(*type);
	if (const auto type = EnumHelper::find_enum<game::ProductTypeIAP>(arguments)) return find_section(*type);
	if (const auto category = EnumHelper::find_enum<ShopCategory>(arguments)) return find_section(*category);
	return find_section(QuibHelper::get_string(arguments, -1));
}

ScreenShop::Entry ScreenShop::get_snap_to_data()
{
	const Arguments arguments = std::exchange(m_show_args, {});
	if (const Section target = find_target(arguments)) return target;
	if (IncentivizeManager::has_points(game::IncentType::Offerwall)) {
		// A purchase refreshes the shop, or covers it with its reward: then the list stays where it is.
		const bool is_opening = !arguments.empty() && EnumHelper::get_enum(arguments, UISource::Invalid) !=
		                                                  UISource::ScreenManagerResurrect;
		return is_opening ? find_section(ShopCategory::Offerwall) : nullptr;
	}
	const Section initial = find_section(m_initial_hyperlink);
	if (initial) m_initial_hyperlink.clear();
	return initial;
}

WidgetProductBase* ScreenShop::get_widget(const ProductBase* product) const
{
	const Section section = find_section(product);
	const WidgetScrollable* const widget = section ? m_scroll_view_layout->get_widget(section) : nullptr;
	return widget ? static_cast<const WidgetScrollableShop*>(widget)->get_widget(product) : nullptr;
}

WidgetShopRow* ScreenShop::get_row(ShopCategory category) const
{
	const Section section = find_section(category);
	const WidgetScrollable* const widget = section ? m_scroll_view_layout->get_widget(section) : nullptr;
	return widget ? static_cast<const WidgetScrollableShop*>(widget)->get_row(category) : nullptr;
}

// ---- Moving to a section

void ScreenShop::refresh_for(const Arguments& arguments)
{
	refresh();
	snap_to(find_target(arguments));
}

bool ScreenShop::scroll_to(const Section& section)
{
	if (section) ScreenScrollable::scroll_to_data(section);
	return bool(section);
}

void ScreenShop::snap_to(const Section& section)
{
	if (section) ScreenScrollable::snap_to_data(section);
}

void ScreenShop::wait_to_scroll(Section section)
{
	if (!section) return;
	m_pending_scroll_target = std::move(section);
	const auto scroll = [this] { scroll_to(std::exchange(m_pending_scroll_target, nullptr)); };
	wait_to_call(scroll, m_wait_to_scroll, SCROLL_DELAY);
}

void ScreenShop::go_to(ProductType type)
{
	if (scroll_to(find_section(type))) on_screen_shop_hyperlink_event(EnumHelper::get_string(type));
}

void ScreenShop::go_to(game::ProductTypeIAP type)
{
	if (!scroll_to(find_section(type)) && !scroll_to(find_section(HYPERLINK_IAP_VANILLA))) return;
	m_product_type_iap = type;
	on_screen_shop_hyperlink_event(EnumHelper::get_string(type));
}

void ScreenShop::go_to(std::string_view text)
{
	if (!scroll_to(find_section(text))) scroll_to(find_section(HYPERLINK_IAP_VANILLA));
}

void ScreenShop::on_vip_click() { ScreenManager::show<ScreenVIP>({UISource::ScreenShopButtonVIP}); }

} // namespace game
