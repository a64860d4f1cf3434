#include "game/hud/bars/hud_bottom.h"

#include "engine/content/texts.h"
#include "framework/runtime/lifecycle/coroutine_helper.h"
#include "game/base/scene_helpers.h"
#include "game/board/board_manager.h"
#include "game/board/candy.h"
#include "game/board/ui/widget_candy.h"
#include "game/board/ui/widget_candy_sell.h"
#include "game/board/ui/widget_merge_combo.h"
#include "game/economy/player/player_manager.h"
#include "game/habitat_ui/habitat/screen_habitat.h"
#include "game/shop/ui/products/widget_product_candy_quick_buy.h"
#include "game/ui/base/popup_base.h"
#include "game/ui/base/screen_base.h"
#include "game/ui/managers/popup_manager.h"
#include "game/ui/managers/screen_manager.h"
#include "game/ui/managers/ui_manager.h"
#include "game/ui/popups/popup_quit_game.h"
#include "game/ui/widgets/widget_button_selection.h"

namespace game {

using hadrix::CoroutineHelper;

// ---- Tabs

static void select(const engine::Ref<WidgetButtonSelection>& tab,
                   std::initializer_list<std::string_view> screens)
{
	if (!tab) return;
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
	// Placeholder: the locks on the shop and festival tabs, the festival counter and timer, the sale display,
	// the level-up and collection buttons, and the habitat image.
	select(m_widget_button_festival,
	       {"ScreenFestivalInfo", "ScreenFestivalLauncher", "ScreenFestivalObjectives"});
	select(m_widget_button_habitat, {ScreenHabitat::CLASS_NAME});
	select(m_widget_button_map, {"ScreenMap"});
	select(m_widget_button_settings, {"ScreenMenu", "ScreenSettings"});
	select(m_widget_button_shop, {"ScreenShop", "ScreenVIP"});
	if (m_widget_quick_buy && ScreenManager::is_active<ScreenHabitat>())
		m_widget_quick_buy->refresh_product();
}

void HUDBottom::wait_to_refresh_buttons()
{
	CoroutineHelper::wait_to_call(this, [this] { refresh_buttons(); }, m_wait_to_refresh_buttons, 0.1f);
}

void HUDBottom::on_map_click() { ScreenManager::go_back_to("ScreenMap", {UISource::HUDBottomButtonMap}); }

void HUDBottom::on_habitat_click()
{
	if (ScreenManager::is_active("ScreenMap"))
		ScreenManager::show<ScreenHabitat>({UISource::HUDBottomButtonHabitat});
	else
		ScreenManager::go_back_to<ScreenHabitat>({UISource::HUDBottomButtonHabitat});
}

void HUDBottom::on_festival_click()
{
	ScreenManager::show("ScreenFestivalLauncher", {UISource::HUDBottomButtonFestival});
}
void HUDBottom::on_festival_unavailable_click()
{
	show_flyoff_text(engine::Texts::get("ERROR_LOCKED"), m_widget_button_festival.get());
}
void HUDBottom::on_shop_click() { ScreenManager::show("ScreenShop", {UISource::HUDBottomButtonShop}); }
void HUDBottom::on_shop_unavailable_click()
{
	// Placeholder: the shop lock, the scroll target and the category by badge.
	show_flyoff_text(engine::Texts::get("ERROR_LOCKED"), m_widget_button_shop.get());
}
void HUDBottom::on_menu_click() { ScreenManager::show("ScreenMenu", {UISource::HUDBottomButtonMenu}); }
void HUDBottom::on_settings_click()
{
	ScreenManager::show("ScreenSettings", {UISource::HUDBottomButtonSettings});
}
void HUDBottom::on_board_overlay_click() { UIManager::navigate_backwards(); }

bool HUDBottom::navigate_backwards()
{
	validate_disable_input_requests();
	if (!object().active_self() || IsInputDisabled()) return true;
	if (!ScreenManager::is_active<ScreenHabitat>())
		ScreenManager::go_back_to<ScreenHabitat>({UISource::NavigateBackwards});
	else if (IsBoardIdle())
		PopupManager::show<PopupQuitGame>({UISource::NavigateBackwards});
	else
		toggle_board(true);
	return true;
}

// ---- What comes and goes

void HUDBottom::dismiss_all_except(const WidgetBase* kept)
{
	for (const engine::Ref<WidgetBase> widget : std::initializer_list<engine::Ref<WidgetBase>>{
	         m_widget_board, m_widget_candy_sell, m_widget_merge_combo})
		if (widget && widget.get() != kept) widget->dismiss();
}

void HUDBottom::toggle_board(bool is_visible)
{
	// Placeholder: the tests of ScreenHabitat::IsLoading and IsMoveMode, here and in the other toggles.
	m_wait_to_toggle_board.stop();
	if (!m_widget_board) return;
	if (is_visible && ScreenManager::is_active<ScreenHabitat>()) {
		if (m_widget_board->IsIdle()) return;
		dismiss_all_except(m_widget_board.get());
		m_widget_board->show(m_is_tween_skipped_on_board);
	} else {
		m_widget_board->dismiss();
	}
	m_is_tween_skipped_on_board = false;
}

void HUDBottom::toggle_candy_sell(bool is_visible)
{
	m_wait_to_toggle_candy_sell.stop();
	if (!m_widget_candy_sell) return;
	if (!is_visible || PlayerManager::IsPendingLevelUp() || !BoardManager::is_selling_available())
		m_widget_candy_sell->dismiss();
	else if (!m_widget_candy_sell->IsIdle())
		m_widget_candy_sell->show();
}

void HUDBottom::toggle_merge_combo_timer(bool is_visible)
{
	m_wait_to_toggle_merge_combo.stop();
	if (m_widget_merge_combo) is_visible ? m_widget_merge_combo->show() : m_widget_merge_combo->dismiss();
}

void HUDBottom::toggle_board_overlay(bool is_visible)
{
	if (m_display_board_overlay) m_display_board_overlay->set_active(is_visible);
}

void HUDBottom::wait_to_toggle_board(bool is_visible)
{
	CoroutineHelper::wait_to_call(
	    this, [=, this] { toggle_board(is_visible); }, m_wait_to_toggle_board, m_delay_board);
}

void HUDBottom::wait_to_toggle_candy_sell(bool is_visible)
{
	CoroutineHelper::wait_to_call(
	    this, [=, this] { toggle_candy_sell(is_visible); }, m_wait_to_toggle_candy_sell, m_delay_candy_sell);
}

void HUDBottom::wait_to_toggle_merge_combo(bool is_visible)
{
	if (!BoardManager::IsMergeComboUnlocked()) return;
	CoroutineHelper::wait_to_call(
	    this, [=, this] { toggle_merge_combo_timer(is_visible); }, m_wait_to_toggle_merge_combo,
	    m_delay_merge_combo);
}

// ---- Places

WidgetBoard* HUDBottom::Board() const
{
	// Placeholder: is_idle<T>() and is_transitioning<T>().
	return QuibHelper::is_active(m_widget_board) ? m_widget_board.get() : nullptr;
}

WidgetMergeCombo* HUDBottom::MergeCombo() const { return m_widget_merge_combo.get(); }
WidgetProductCandyQuickBuy* HUDBottom::QuickBuy() const { return m_widget_quick_buy.get(); }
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
engine::SceneObject* HUDBottom::TransformWidgetCandySell() const
{
	return SceneNode(m_widget_candy_sell).get();
}
engine::SceneObject* HUDBottom::TransformWidgetMergeComboTimer() const
{
	return SceneNode(m_widget_merge_combo).get();
}
engine::SceneObject* HUDBottom::TransformWidgetQuickBuy() const
{
	return SceneNode(m_widget_quick_buy).get();
}

// ---- Life

void HUDBottom::on_show_start()
{
	UIBase::on_show_start();
	m_is_tween_skipped_on_board = true;
	if (ScreenManager::is_active<ScreenHabitat>()) wait_to_toggle_board(true);
}

void HUDBottom::on_screen_show_listener(ScreenBase* screen)
{
	refresh_buttons();
	if (screen && screen->is_a(ScreenHabitat::CLASS_NAME)) {
		m_is_tween_skipped_on_board = true;
		toggle_board(true);
	} else if (screen && screen->IsWidgetBoardOverlaid()) {
		dismiss_all_except(m_widget_board.get());
	} else {
		dismiss_all_except();
	}
}

void HUDBottom::on_widget_candy_drag_drop_start_listener(WidgetCandy& widget)
{
	if (widget.CanSell()) wait_to_toggle_candy_sell(true);
}

void HUDBottom::add_listeners()
{
	// Placeholder: the listeners for feed mode and for tokens.
	UIBase::add_listeners();
	listen<&HUDBottom::refresh_buttons>(PlayerManager::on_player_level_pending_event);
	listen<&HUDBottom::on_player_level_changed_listener>(PlayerManager::on_player_level_changed_event);
	listen<&HUDBottom::refresh_buttons>(PopupBase::on_popup_dismiss_event);
	listen<&HUDBottom::on_screen_show_listener>(ScreenBase::on_screen_show_event);
	listen<&HUDBottom::on_widget_button_selection_listener>(
	    WidgetButtonSelection::on_widget_button_selection_event);
	listen<&HUDBottom::on_candy_merged_listener>(BoardManager::on_candy_merged_event);
	listen<&HUDBottom::on_widget_candy_drag_drop_start_listener>(
	    WidgetCandy::on_widget_candy_drag_drop_start_event);
	listen<&HUDBottom::on_widget_candy_drag_drop_end_listener>(
	    WidgetCandy::on_widget_candy_drag_drop_end_event);
}

} // namespace game
