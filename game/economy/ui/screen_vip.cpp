#include "game/economy/ui/screen_vip.h"

#include "engine/ui/basic_sprite.h"
#include "engine/ui/label.h"
#include "game/economy/player/vip_manager.h"
#include "game/economy/ui/widget_scrollable_vip.h"
#include "game/economy/wallet/currency_manager.h"
#include "game/enums/product_type.h"
#include "game/enums/product_type_iap.h"
#include "game/enums/ui_source.h"
#include "game/hud/screens/screen_map.h"
#include "game/shop/currency_premium_sale.h"
#include "game/shop/ui/screen/screen_shop.h"
#include "game/text/number_texts.h"
#include "game/ui/helpers/ui_helper_counting.h"
#include "game/ui/helpers/ui_helper_displays.h"
#include "game/ui/helpers/ui_helper_labels.h"
#include "game/ui/managers/screen_manager.h"

namespace game {

using UIHelper::set_displayed;

void ScreenVIP::on_show_start()
{
	ScreenScrollable::on_show_start();
	VIPManager::set_IsNewLevel(false);

	const int32_t level = VIPManager::Level();
	set_displayed(m_display_currency_premium_sale, CurrencyPremiumSale::IsAvailable());
	set_displayed(m_display_vip_locked, level == 0);
	set_displayed(m_display_vip_max_level, VIPManager::IsMaxLevel());
	set_displayed(m_display_vip_default, !VIPManager::IsMaxLevel());
	set_displayed(m_display_vip_unlocked, level > 0);
	UIHelper::set_value(m_label_level_value, level);
	UIHelper::set_loc(m_label_level, "LABEL_LEVEL_X", {std::to_string(level)});
	update_progress();
	if (m_scroll_view_layout) m_scroll_view_layout->rebuild(build_data());
}

void ScreenVIP::update_progress()
{
	UIHelper::set_fill(m_progress_bar, VIPManager::Progress());
	if (VIPManager::IsMaxLevel()) return UIHelper::set_loc(m_label_points, "LABEL_MAX");
	const auto text = [](double points) { return StringHelper::to_string(points); };
	UIHelper::set_value(m_label_points, text(CurrencyManager::get_amount(CurrencyType::VIP)) + "/" +
	                                        text(VIPManager::get_required_points(VIPManager::Level() + 1)));
}

ScreenVIP::Entries ScreenVIP::build_data()
{
	IsDataDirty = false;
	Entries rows;
	for (int32_t level = std::max(1, VIPManager::Level()); level <= VIPManager::MaxLevel(); ++level)
		rows.push_back(std::make_shared<WidgetScrollableVIP::WidgetData>(level));
	return rows;
}

void ScreenVIP::refresh()
{
	ScreenScrollable::refresh();
	start_timer(m_label_timer_sale);
	start_timer(m_label_timer_vip); // shows the label, even when no time is left
	set_displayed(m_label_expired, VIPManager::SecondsRemaining() <= 0);
	set_displayed(m_label_timer_vip, VIPManager::SecondsRemaining() > 0);
}

double ScreenVIP::get_timer_seconds(Label label)
{
	return label == m_label_timer_sale ? CurrencyPremiumSale::SecondsRemaining()
	                                   : VIPManager::SecondsRemaining();
}

void ScreenVIP::on_timer_changed(Label label, double)
{
	if (label == m_label_timer_sale)
		set_displayed(m_display_currency_premium_sale, CurrencyPremiumSale::IsAvailable());
}

// ---- Leaving

void ScreenVIP::on_dismiss_click() { ScreenManager::go_back_to<ScreenMap>({UISourceDismiss()}); }
void ScreenVIP::on_animals_click() { open_shop(ProductType::Animal, UISource::ScreenVIPButtonAnimals); }

void ScreenVIP::on_currency_premium_click()
{
	open_shop(ProductTypeIAP::CurrencyPremium_00220_USD002, UISource::ScreenVIPButtonCurrencyPremium);
}

void ScreenVIP::on_multiplier_click()
{
	open_shop(ProductType::ProfitMultiplier, UISource::ScreenVIPButtonMultiplier);
}

void ScreenVIP::open_shop(const engine::Value& target, UISource source)
{
	dismiss(source);
	ScreenManager::show<ScreenShop>({target, source});
}

} // namespace game
