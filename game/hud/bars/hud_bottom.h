// The bar at the bottom of the screen: the board, quick buying, and the tabs to the screens.
#pragma once

#include "game/board/ui/widget_board.h"
#include "game/ui/base/ui_base.h"

namespace engine {
class UIPanel;
class UIWidget;
} // namespace engine

namespace game {

class Currency;
class ScreenBase;
class WidgetButtonSelection;
class WidgetCandySell;
class WidgetCurrency;
class WidgetCurrencyFestival;
class WidgetImage;
class WidgetLuckyEventBox;
class WidgetMergeCombo;
class WidgetProductCandyQuickBuy;
enum class CurrencySource : int32_t;

// The board is shown while the habitat screen is. The sell zone, the combo bar and the festival counter come
// and go with what the player does. The bar also takes the back key when no popup or tutorial step does.
class HUDBottom : public UIBase {
	COMPONENT(HUDBottom, UIBase)
	FIELDS(m_widget_board, m_widget_button_festival, m_widget_button_habitat, m_widget_button_map,
	       m_widget_button_settings, m_widget_button_shop, m_widget_button_player_level_up,
	       m_widget_candy_sell, m_widget_merge_combo, m_widget_currency_festival, m_widget_quick_buy,
	       m_delay_candy_sell, m_delay_currency_festival, m_delay_board, m_delay_merge_combo,
	       m_display_board_overlay, m_label_timer_festival, m_panel_navigation_buttons, m_tabs,
	       m_widget_image_habitat_type)
	ACTIONS(on_map_click, on_habitat_click, on_animal_inventory_click, on_festival_click,
	        on_festival_unavailable_click, on_shop_click, on_shop_unavailable_click, on_menu_click,
	        on_settings_click, on_player_level_up_click, on_board_overlay_click)

	static inline engine::Event<> on_hud_bottom_show_event;
	static inline engine::Event<> on_hud_bottom_dismiss_event;

	void refresh() override;
	void refresh_buttons();
	void set_tabs_waiting(bool is_waiting); // shows the tabs faint, as locked ones are
	bool navigate_backwards() override;     // always returns true

	// ---- Taps
	void on_map_click();
	void on_habitat_click();
	void on_animal_inventory_click();
	void on_festival_click();
	void on_festival_unavailable_click();
	void on_shop_click();
	void on_shop_unavailable_click();
	void on_menu_click();
	void on_settings_click();
	void on_player_level_up_click();
	void on_board_overlay_click();

	// ---- The board and the contextual widgets. Each shows only if its own conditions hold too. A toggle
	// cancels the widget's pending delayed toggle.
	void toggle_board(bool is_visible);
	void toggle_candy_sell(bool is_visible);
	void toggle_merge_combo_timer(bool is_visible);
	void toggle_currency_festival(bool is_visible);
	void toggle_board_overlay(bool is_visible);
	void wait_to_toggle_board(bool is_visible);
	void wait_to_toggle_candy_sell(bool is_visible);
	void wait_to_toggle_merge_combo(bool is_visible);
	void wait_to_toggle_currency_festival(bool is_visible);

	// ---- The widgets that take turns here: WidgetBoard, WidgetCandySell and WidgetMergeCombo. These
	// functions take one of them by its class.
	void dismiss_all_except(std::string_view class_name = {});
	template<class T> void dismiss_all_except() { dismiss_all_except(T::CLASS_NAME); }
	template<class T> bool is_idle() const { return is_idle(T::CLASS_NAME); }
	template<class T> bool is_transitioning() const { return is_transitioning(T::CLASS_NAME); }

	// ---- The board's widgets. All lookups return null while the board is hidden.
	WidgetBoard* Board() const;
	bool IsBoardIdle() const { return is_idle<WidgetBoard>(); }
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
	WidgetCandyBox* get_widget_candy_box(const BoardSocket* socket) const;
	WidgetCandyBox* get_widget_candy_box(const std::shared_ptr<CandyBox>& box) const;
	WidgetEgg* get_widget_egg(const std::shared_ptr<Egg>& egg) const;
	WidgetEggBox* get_widget_egg_box(const BoardSocket* socket) const;
	template<class T> WidgetEggBox* get_widget_egg_box(const std::shared_ptr<T>& box_or_definition) const
	{
		return Board() ? Board()->get_widget_egg_box(box_or_definition) : nullptr;
	}
	WidgetLuckyEventBox* get_widget_lucky_event_box() const
	{
		return Board() ? Board()->get_widget_lucky_event_box() : nullptr;
	}

	// ---- Anchors for fly-offs, hints and tutorials
	engine::SceneObject* TransformButtonFestival() const;
	engine::SceneObject* TransformButtonMap() const;
	engine::SceneObject* TransformButtonMenu() const;
	engine::SceneObject* TransformButtonShop() const;
	engine::SceneObject* TransformWidgetCandySell() const;
	engine::SceneObject* TransformWidgetMergeComboTimer() const;
	engine::SceneObject* TransformWidgetQuickBuy() const;
	WidgetCurrency* WidgetCurrencyFestival() const;
	game::WidgetMergeCombo* WidgetMergeCombo() const;
	WidgetProductCandyQuickBuy* WidgetQuickBuy() const;

protected:
	void on_show_start() override;
	void send_events_on_show() override { on_hud_bottom_show_event(); }
	void send_events_on_dismiss() override { on_hud_bottom_dismiss_event(); }
	void add_listeners() override;
	double get_timer_seconds(Label label) override;
	void on_timer_complete(Label) override { wait_to_refresh_buttons(); } // a festival's end raises no event

private:
	void wait_to_refresh_buttons();
	void on_screen_show_listener(ScreenBase* screen);
	void on_player_level_changed_listener() { wait_to_refresh(0.1f); }

	// ---- In hud_bottom_widgets.cpp
	std::array<WidgetBase*, 3> board_widgets() const;
	WidgetBase* find_widget(std::string_view class_name) const;
	bool is_idle(std::string_view class_name) const;
	bool is_transitioning(std::string_view class_name) const;
	void on_screen_changed(const ScreenBase* screen);
	void on_candy_merged_listener() { wait_to_toggle_merge_combo(true); }
	void on_currency_festival_changed_listener(Currency&, double change, CurrencySource);
	void on_widget_candy_drag_drop_start_listener(WidgetCandy& widget);
	void on_widget_candy_drag_drop_end_listener() { toggle_candy_sell(false); }

	engine::Ref<engine::UIPanel> m_panel_navigation_buttons;
	engine::Ref<engine::UIWidget> m_tabs;
	engine::Ref<WidgetButtonSelection> m_widget_button_festival;
	engine::Ref<WidgetButtonSelection> m_widget_button_habitat;
	engine::Ref<WidgetButtonSelection> m_widget_button_map;
	engine::Ref<WidgetButtonSelection> m_widget_button_settings; // the menu tab
	engine::Ref<WidgetButtonSelection> m_widget_button_shop;
	engine::Ref<WidgetButton> m_widget_button_player_level_up;
	engine::Ref<WidgetImage> m_widget_image_habitat_type;
	Label m_label_timer_festival;

	engine::Ref<WidgetBoard> m_widget_board;
	engine::Ref<engine::SceneObject> m_display_board_overlay;
	engine::Ref<WidgetProductCandyQuickBuy> m_widget_quick_buy;
	engine::Ref<WidgetCandySell> m_widget_candy_sell;
	engine::Ref<game::WidgetMergeCombo> m_widget_merge_combo;
	engine::Ref<game::WidgetCurrencyFestival> m_widget_currency_festival;
	float m_delay_board = 0.1f;          // seconds
	float m_delay_candy_sell = 0.1f;     // seconds
	float m_delay_merge_combo = 0.1f;    // seconds
	float m_delay_currency_festival = 3; // seconds that the counter stays after a gain

	bool m_is_tween_skipped_on_board = false;
	engine::RoutineSlot m_wait_to_refresh_buttons;
	engine::RoutineSlot m_wait_to_toggle_board;
	engine::RoutineSlot m_wait_to_toggle_candy_sell;
	engine::RoutineSlot m_wait_to_toggle_merge_combo;
	engine::RoutineSlot m_wait_to_toggle_currency_festival;
};

} // namespace game
