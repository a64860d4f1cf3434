#include "game/hud/bars/hud_bottom.h"

#include "engine/content/texts.h"
#include "engine/ui/label.h"
#include "engine/ui/panel.h"
#include "engine/ui/widget.h"
#include "framework/net/downloads/download_manager.h"
#include "game/animals/habitats/habitat_manager.h"
#include "game/board/board_manager.h"
#include "game/board/ui/widget_candy.h"
#include "game/economy/player/lock_texts.h"
#include "game/economy/player/player_manager.h"
#include "game/economy/ui/screen_player_level_up.h"
#include "game/economy/ui/screen_vip.h"
#include "game/economy/wallet/currency.h"
#include "game/enums/shop_category.h"
#include "game/enums/ui_source.h"
#include "game/events/festival/festival_manager.h"
#include "game/events/festival/ui/screen_festival_info.h"
#include "game/events/festival/ui/screen_festival_launcher.h"
#include "game/events/festival/ui/screen_festival_objectives.h"
#include "game/events/festival/ui/widget_currency_festival.h"
#include "game/habitat_ui/collection/screen_animal_inventory.h"
#include "game/habitat_ui/habitat/screen_habitat.h"
#include "game/hud/screens/screen_map.h"
#include "game/hud/screens/screen_menu.h"
#include "game/hud/screens/screen_settings.h"
#include "game/shop/product_manager.h"
#include "game/shop/ui/products/widget_product_candy_quick_buy.h"
#include "game/shop/ui/screen/screen_shop.h"
#include "game/ui/base/popup_base.h"
#include "game/ui/managers/popup_manager.h"
#include "game/ui/managers/screen_manager.h"
#include "game/ui/managers/ui_manager.h"
#include "game/ui/popups/popup_quit_game.h"
#include "game/ui/widgets/widget_button_selection.h"
#include "game/ui/widgets/widget_image.h"

namespace game {

using hadrix::DownloadManager;

// ---- The buttons

static void refresh_tab(const engine::Ref<WidgetButtonSelection>& tab,
                        std::initializer_list<std::string_view> screens, bool is_available = true)
{
	if (!tab) return;
	tab->set_IsAvailable(is_available);
	tab->set_selected(std::ranges::any_of(
	    screens, [](std::string_view screen) { return ScreenManager::is_active(screen); }));
	tab->refresh();
}

void HUDBottom::refresh()
{
	UIBase::refresh();
	refresh_buttons();
}

void HUDBottom::refresh_buttons()
{
	refresh_tab(m_widget_button_festival,
	            {ScreenFestivalInfo::CLASS_NAME, ScreenFestivalLauncher::CLASS_NAME,
	             ScreenFestivalObjectives::CLASS_NAME},
	            FestivalManager::IsUnlocked());
	refresh_tab(m_widget_button_habitat, {ScreenHabitat::CLASS_NAME});
	refresh_tab(m_widget_button_map, {ScreenMap::CLASS_NAME});
	refresh_tab(m_widget_button_settings, {ScreenMenu::CLASS_NAME, ScreenSettings::CLASS_NAME});
	refresh_tab(m_widget_button_shop, {ScreenShop::CLASS_NAME, ScreenVIP::CLASS_NAME},
	            ProductManager::IsShopUnlocked());
	if (m_widget_image_habitat_type)
		m_widget_image_habitat_type->set_sprite(HabitatManager::ActiveSpriteName());
	if (m_widget_quick_buy && ScreenManager::is_active<ScreenHabitat>())
		m_widget_quick_buy->refresh_product();
	if (const auto& button = m_widget_button_player_level_up) {
		if (!PlayerManager::IsPendingLevelUp())
			button->dismiss();
		else if (!button->IsShowInProgress()) // Quick purchases would make it spring up again and again.
			button->show();
	}
	start_timer(m_label_timer_festival);
	if (m_label_timer_festival) // a stopped countdown would show a dash
		m_label_timer_festival->object().set_active(FestivalManager::SecondsCountdown() > 0);
}

void HUDBottom::set_tabs_waiting(bool is_waiting)
{
	constexpr float WAITING_ALPHA = 0.4f; // that of a locked tab's picture
	if (m_tabs) m_tabs->set_alpha(is_waiting ? WAITING_ALPHA : 1);
}

void HUDBottom::wait_to_refresh_buttons()
{
	wait_to_call([this] { refresh_buttons(); }, m_wait_to_refresh_buttons, 0.1f);
}

double HUDBottom::get_timer_seconds(Label label)
{
	return label == m_label_timer_festival ? FestivalManager::SecondsCountdown()
	                                       : UIBase::get_timer_seconds(label);
}

// ---- Taps

// The map opens where it was left. That may be far from the player's islands, which are hard to find again.
void HUDBottom::on_map_click()
{
	const auto lead_back = [] {
		if (ScreenMap* const map = ScreenManager::get<ScreenMap>()) map->scroll_to_own_habitat();
	};
	if (ScreenMap::IsScreenIdle()) return lead_back();
	ScreenManager::go_back_to<ScreenMap>({engine::Callback(lead_back), UISource::HUDBottomButtonMap});
}

void HUDBottom::on_habitat_click()
{
	if (ScreenManager::is_active<ScreenMap>())
		ScreenManager::show<ScreenHabitat>({UISource::HUDBottomButtonHabitat});
	else
		ScreenManager::go_back_to<ScreenHabitat>({UISource::HUDBottomButtonHabitat});
}

void HUDBottom::on_animal_inventory_click()
{
	ScreenManager::show<ScreenAnimalInventory>({UISource::HUDBottomButtonAnimalInventory});
}

void HUDBottom::on_festival_click()
{
	if (FestivalManager::NumRewardsReady() >= 1)
		ScreenManager::show<ScreenFestivalObjectives>({UISource::HUDBottomButtonFestival});
	else
		ScreenManager::show<ScreenFestivalLauncher>({UISource::HUDBottomButtonFestival});
}

void HUDBottom::on_festival_unavailable_click()
{
	show_flyoff_text(StringHelper::get_error_locked(FestivalManager::PlayerLevelRequirement()),
	                 m_widget_button_festival.get());
}

static ShopCategory get_shop_category(AlertType alert_type)
{
	switch (alert_type) {
	case AlertType::ProductPack: return ShopCategory::Pack;
	case AlertType::ProductRewardBundle: return ShopCategory::RewardBundle;
	case AlertType::TapjoyIncent:
	case AlertType::TapjoyPoints: return ShopCategory::Offerwall;
	case AlertType::VideoIncent: return ShopCategory::Video;
	default: return ShopCategory::Invalid;
	}
}

void HUDBottom::on_shop_click()
{
	const AlertType badge = m_widget_button_shop ? m_widget_button_shop->AlertType() : AlertType::Invalid;
	ScreenManager::show<ScreenShop>({get_shop_category(badge), UISource::HUDBottomButtonShop});
}

void HUDBottom::on_shop_unavailable_click()
{
	show_flyoff_text(
	    engine::Texts::format("ERROR_LEVEL_LOCKED", {ProductManager::PlayerLevelRequirementShop()}),
	    m_widget_button_shop.get());
}

void HUDBottom::on_menu_click() { ScreenManager::show<ScreenMenu>({UISource::HUDBottomButtonMenu}); }
void HUDBottom::on_settings_click()
{
	ScreenManager::show<ScreenSettings>({UISource::HUDBottomButtonSettings});
}

void HUDBottom::on_player_level_up_click()
{
	ScreenManager::show<ScreenPlayerLevelUp>({UISource::HUDBottomButtonPlayerLevelUp});
}

void HUDBottom::on_board_overlay_click() { UIManager::navigate_backwards(); }

bool HUDBottom::navigate_backwards()
{
	if (!object().active_self()) return true;
	validate_disable_input_requests();
	if (IsInputDisabled()) return true;
	if (!ScreenManager::is_active<ScreenHabitat>())
		ScreenManager::go_back_to<ScreenHabitat>({UISource::NavigateBackwards});
	else if (is_idle<WidgetBoard>())
		PopupManager::show<PopupQuitGame>({UISource::NavigateBackwards});
	else
		toggle_board(true);
	return true;
}

// ---- Anchors

engine::SceneObject* HUDBottom::TransformButtonFestival() const
{
	return SceneNode(m_widget_button_festival).get();
}
engine::SceneObject* HUDBottom::TransformButtonMap() const { return SceneNode(m_widget_button_map).get(); }
engine::SceneObject* HUDBottom::TransformButtonMenu() const
{
	return SceneNode(m_widget_button_settings).get();
}
engine::SceneObject* HUDBottom::TransformButtonShop() const { return SceneNode(m_widget_button_shop).get(); }
engine::SceneObject* HUDBottom::TransformWidgetQuickBuy() const
{
	return SceneNode(m_widget_quick_buy).get();
}
WidgetProductCandyQuickBuy* HUDBottom::WidgetQuickBuy() const { return m_widget_quick_buy.get(); }

// ---- Life cycle

void HUDBottom::on_show_start()
{
	UIBase::on_show_start();
	m_is_tween_skipped_on_board = true;
	if (m_panel_navigation_buttons) m_panel_navigation_buttons->object().set_active(true);
	if (ScreenManager::is_active<ScreenHabitat>())
		wait_to_toggle_board(true);
	else
		on_screen_changed(ScreenManager::get_active()); // it did not hear that screen's show while hidden
	toggle_currency_festival(false);
}

void HUDBottom::on_screen_show_listener(ScreenBase* screen)
{
	refresh_buttons();
	on_screen_changed(screen);
}

void HUDBottom::add_listeners()
{
	UIBase::add_listeners();
	listen<&HUDBottom::on_currency_festival_changed_listener>(Currency::on_currency_festival_changed_event);
	listen<&HUDBottom::refresh_buttons>(Currency::on_currency_token_changed_event);
	listen<&HUDBottom::refresh_buttons>(DownloadManager::on_bundle_deleted_event);
	listen<&HUDBottom::refresh_buttons>(DownloadManager::on_bundle_download_succeeded_event);
	listen<&HUDBottom::refresh_buttons>(DownloadManager::on_bundle_unloaded_event);
	listen<&HUDBottom::refresh_buttons>(FestivalManager::on_festival_state_changed_event);
	listen<&HUDBottom::refresh_buttons>(FestivalManager::on_festival_ended_event);
	listen<&HUDBottom::refresh_buttons>(PlayerManager::on_player_level_pending_event);
	listen<&HUDBottom::on_player_level_changed_listener>(PlayerManager::on_player_level_changed_event);
	listen<&HUDBottom::refresh_buttons>(PopupBase::on_popup_dismiss_event);
	listen<&HUDBottom::on_screen_show_listener>(ScreenBase::on_screen_show_event);
	listen<&HUDBottom::wait_to_refresh_buttons>(WidgetButtonSelection::on_widget_button_selection_event);
	listen<&HUDBottom::on_candy_merged_listener>(BoardManager::on_candy_merged_event);
	listen<&HUDBottom::on_widget_candy_drag_drop_start_listener>(
	    WidgetCandy::on_widget_candy_drag_drop_start_event);
	listen<&HUDBottom::on_widget_candy_drag_drop_end_listener>(
	    WidgetCandy::on_widget_candy_drag_drop_end_event);
	listen<&HUDBottom::toggle_candy_sell>(ScreenHabitat::on_screen_habitat_feed_mode_event);
}

} // namespace game
