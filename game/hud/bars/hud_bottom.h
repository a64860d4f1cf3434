// The bar at the bottom: the board, quick buying, and the tabs to the screens.
#pragma once

#include "game/board/ui/widget_board.h"
#include "game/ui/base/ui_base.h"

namespace engine {
class UIPanel;
}

namespace game {

class ScreenBase;
class WidgetButtonSelection;
class WidgetCandySell;
class WidgetMergeCombo;
class WidgetProductCandyQuickBuy;

// The board is active while the habitat screen is shown. The sell target and the combo bar are shown and
// hidden in response to the player's actions.
class HUDBottom : public UIBase {
	COMPONENT(HUDBottom, UIBase)
	FIELDS(m_widget_board, m_widget_button_festival, m_widget_button_habitat, m_widget_button_map,
	       m_widget_button_settings, m_widget_button_shop, m_widget_candy_sell, m_widget_merge_combo,
	       m_widget_quick_buy, m_display_board_overlay, m_delay_board, m_delay_candy_sell,
	       m_delay_merge_combo)
	ACTIONS(on_map_click, on_habitat_click, on_festival_click, on_festival_unavailable_click, on_shop_click,
	        on_shop_unavailable_click, on_menu_click, on_settings_click, on_board_overlay_click)

	static inline engine::Event<> on_hud_bottom_show_event;
	static inline engine::Event<> on_hud_bottom_dismiss_event;

	void refresh() override;
	void refresh_buttons();
	bool navigate_backwards() override; // always consumes the back key

	// ---- Taps
	void on_map_click();
	void on_habitat_click();
	void on_festival_click();
	void on_festival_unavailable_click();
	void on_shop_click();
	void on_shop_unavailable_click();
	void on_menu_click();
	void on_settings_click();
	void on_board_overlay_click();

	// ---- Visibility. A call to a wait_to_ function replaces its pending request.
	void toggle_board(bool is_visible);
	void toggle_candy_sell(bool is_visible);
	void toggle_merge_combo_timer(bool is_visible);
	void toggle_board_overlay(bool is_visible);
	void wait_to_toggle_board(bool is_visible);
	void wait_to_toggle_candy_sell(bool is_visible);
	void wait_to_toggle_merge_combo(bool is_visible);
	void dismiss_all_except(const WidgetBase* kept = nullptr); // covers the board, sell target and combo bar

	// ---- Board access. The lookups return null while the board is hidden.
	WidgetBoard* Board() const;
	bool IsBoardIdle() const { return IsIdle() && Board() && Board()->IsIdle(); }
	bool IsBoardBusy() const { return Board() && Board()->IsBusy(); }
	float TopOfBoard() const { return m_widget_board ? m_widget_board->TopOfBoard() : 0; }
	template<class T> WidgetBoardSocket* get_widget_board_socket(const T& of) const
	{
		return Board() ? Board()->get_widget_board_socket(of) : nullptr;
	}
	template<class T> WidgetCandy* get_widget_candy(const T& of) const
	{
		return Board() ? Board()->get_widget_candy(of) : nullptr;
	}
	WidgetCandyBox* get_widget_candy_box(const std::shared_ptr<CandyBox>& box) const
	{
		return Board() ? Board()->get_widget_candy_box(box) : nullptr;
	}
	WidgetEgg* get_widget_egg(const std::shared_ptr<Egg>& egg) const
	{
		return Board() ? Board()->get_widget_egg(egg) : nullptr;
	}
	WidgetEggBox* get_widget_egg_box(const std::shared_ptr<EggBox>& box) const
	{
		return Board() ? Board()->get_widget_egg_box(box) : nullptr;
	}

	// ---- Fly-off start and end points
	engine::SceneObject* TransformButtonFestival() const;
	engine::SceneObject* TransformButtonMap() const;
	engine::SceneObject* TransformButtonMenu() const;
	engine::SceneObject* TransformButtonShop() const;
	engine::SceneObject* TransformWidgetCandySell() const;
	engine::SceneObject* TransformWidgetMergeComboTimer() const;
	engine::SceneObject* TransformWidgetQuickBuy() const;
	WidgetMergeCombo* MergeCombo() const;
	WidgetProductCandyQuickBuy* QuickBuy() const;

protected:
	void on_show_start() override;
	void send_events_on_show() override { on_hud_bottom_show_event(); }
	void send_events_on_dismiss() override { on_hud_bottom_dismiss_event(); }
	void add_listeners() override;

private:
	void wait_to_refresh_buttons();
	void on_screen_show_listener(ScreenBase* screen);
	void on_candy_merged_listener(const CandyMergeData&) { wait_to_toggle_merge_combo(true); }
	void on_widget_candy_drag_drop_start_listener(WidgetCandy& widget);
	void on_widget_candy_drag_drop_end_listener(WidgetCandy&) { toggle_candy_sell(false); }
	void on_widget_button_selection_listener(WidgetButtonSelection*) { wait_to_refresh_buttons(); }
	void on_player_level_changed_listener(int32_t, int32_t) { wait_to_refresh(0.1f); }

	engine::Ref<WidgetBoard> m_widget_board;
	engine::Ref<WidgetButtonSelection> m_widget_button_festival;
	engine::Ref<WidgetButtonSelection> m_widget_button_habitat;
	engine::Ref<WidgetButtonSelection> m_widget_button_map;
	engine::Ref<WidgetButtonSelection> m_widget_button_settings;
	engine::Ref<WidgetButtonSelection> m_widget_button_shop;
	engine::Ref<WidgetCandySell> m_widget_candy_sell;
	engine::Ref<WidgetMergeCombo> m_widget_merge_combo;
	engine::Ref<WidgetProductCandyQuickBuy> m_widget_quick_buy;
	engine::Ref<engine::SceneObject> m_display_board_overlay;
	float m_delay_board = 0.1f;       // seconds
	float m_delay_candy_sell = 0.1f;  // seconds
	float m_delay_merge_combo = 0.1f; // seconds
	bool m_is_tween_skipped_on_board = false;
	engine::RoutineSlot m_wait_to_refresh_buttons;
	engine::RoutineSlot m_wait_to_toggle_board;
	engine::RoutineSlot m_wait_to_toggle_candy_sell;
	engine::RoutineSlot m_wait_to_toggle_merge_combo;
};

} // namespace game
