#include "game/shop/ui/screen/widget_shop_row_video.h"

#include "engine/core/developer_build.h"
#include "framework/services/variables/ab_variables.h"
#include "game/ads/incentivize_manager.h"
#include "game/app/main.h"
#include "game/economy/player/lock_texts.h"
#include "game/economy/player/player_manager.h"
#include "game/economy/ui/widget_currency_delta.h"
#include "game/economy/wallet/currency_manager.h"
#include "game/enums/currency_source.h"
#include "game/hud/flyoffs/flyoff_manager.h"
#include "game/shop/product_manager.h"
#include "game/ui/base/ui_base.h"
#include "game/ui/helpers/ui_helper_displays.h"
#include "game/ui/widgets/widget_button.h"

#include <algorithm>

namespace game {

using hadrix::ABVariables;

static constexpr float CATCH_UP_DELAY = 0.1f; // seconds between two steps through the lapsed offers

SavedTime WidgetShopRowVideo::s_time_available{"WidgetShopRowVideo::TimeAvailable",
                                               within(ABVariables::SHOP_VIDEO_COOLDOWN)};
SavedTime WidgetShopRowVideo::s_time_expires{"WidgetShopRowVideo::TimeExpires", s_time_available};

// ---- The offer

bool WidgetShopRowVideo::IsAvailable()
{
	return !IncentivizeManager::is_available(IncentType::TapjoyShop) &&
	       PlayerManager::Level() >= PlayerLevelRequirement() && !IsOnCooldown();
}

int32_t WidgetShopRowVideo::PlayerLevelRequirement()
{
	return ABVariables::SHOP_VIDEO_PLAYER_LEVEL_REQUIREMENT.Value();
}

bool WidgetShopRowVideo::IsOnCooldown() { return TimeAvailable() > Main::CurrentTime(); }

double WidgetShopRowVideo::SecondsRemaining()
{
	return std::max(0.0, (IsOnCooldown() ? TimeAvailable() : TimeExpires()) - Main::CurrentTime());
}

void WidgetShopRowVideo::open_offer_at(double time)
{
	s_time_available = time;
	s_time_expires = time + ABVariables::SHOP_VIDEO_EXPIRATION_TIMER.Value();
}

void WidgetShopRowVideo::update_times()
{
	const bool is_first = TimeAvailable() < Main::InstallTime();
	if (is_first) open_offer_at(Main::CurrentTime());
	const bool has_lapsed = TimeExpires() < Main::CurrentTime();
	if (has_lapsed) open_offer_at(TimeExpires() + ABVariables::SHOP_VIDEO_COOLDOWN.Value());
	if ((is_first || has_lapsed) && object().active_in_hierarchy()) wait_to_refresh(CATCH_UP_DELAY);
}

static CurrencyDelta get_reward()
{
	return {CurrencyType::Soft, ProductManager::get_amount_currency_soft_video(), CurrencySource::VideoShop};
}

void WidgetShopRowVideo::claim_without_row()
{
	CurrencyManager::add_amount(get_reward());
	open_offer_at(Main::CurrentTime() + ABVariables::SHOP_VIDEO_COOLDOWN.Value());
}

// ---- The row

void WidgetShopRowVideo::populate(const ProductList&)
{
	m_currency_delta = get_reward();
	if (m_widget_currency_delta) m_widget_currency_delta->populate(m_currency_delta);
	show();
}

void WidgetShopRowVideo::refresh()
{
	WidgetShopRow::refresh();
	update_times();
	UIHelper::set_displayed(m_widget_button_debug, engine::is_developer_build() && IsOnCooldown());
	UIHelper::set_displayed(m_display_cooldown, IsOnCooldown());
	UIHelper::set_displayed(m_display_open, !IsOnCooldown());
	if (m_widget_button_watch_video) m_widget_button_watch_video->set_IsAvailable(!IsOnCooldown());
	start_timer(m_label_timer);
}

void WidgetShopRowVideo::claim()
{
	if (!m_currency_delta.IsValid()) return;
	CurrencyManager::add_amount(m_currency_delta);
	FlyoffManager::show_flyoffs(this, m_currency_delta, this, /*show_text=*/true,
	                            /*add_duration_text=*/false);
	open_offer_at(Main::CurrentTime() + ABVariables::SHOP_VIDEO_COOLDOWN.Value());
	refresh();
}

void WidgetShopRowVideo::on_watch_video_click()
{
	if (!m_currency_delta.IsValid()) return show_flyoff_text(engine::Texts::get("ERROR_NULL"));
	if (UIBase* const ui = get_ui_base()) ui->on_watch_video_click();
}

void WidgetShopRowVideo::on_unavailable_click()
{
	show_flyoff_text(StringHelper::get_error_locked(PlayerLevelRequirement()));
}

} // namespace game
