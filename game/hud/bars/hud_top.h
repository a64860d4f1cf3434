// The bar at the top of every screen: the currency counters, the income, and what the player is working on.
#pragma once

#include "game/enums/currency_type.h"
#include "game/ui/base/ui_base.h"
#include "game/util/ptr.h"

namespace game {

class Candy;
class CurrencyDelta;
class ObjectiveDefinition;
class ProductCandy;
class Quest;
class QueuedCandy;
class QueuedEgg;
class WidgetBase;
class WidgetButton;
class WidgetCurrency;
class WidgetEggObjective;
class WidgetHabitatObjective;
class WidgetQuest;
class WidgetQuestDisplay;
class WidgetQueuedObjects;
enum class PurchaseType : int32_t;
enum class QuestCategory : int32_t;

// Fly-offs land on its counters, and popups can have them lifted into view. Below the counters, four widgets
// come and go with the context: the egg objective, the habitat objective, the quests and the board's queue.
// The bar is hidden during every load and misses events meanwhile, so refresh() restores all of its state.
class HUDTop : public UIBase {
	COMPONENT(HUDTop, UIBase)
	FIELDS(m_widgets_currency, m_widget_button_currency_premium, m_widget_button_currency_soft,
	       m_widget_button_currency_treat, m_widget_egg_objective, m_widget_habitat_objective,
	       m_widget_quest_display, m_widget_queued_objects, m_delay_egg_objective, m_delay_habitat_objective,
	       m_delay_quest_display, m_delay_queued_objects, m_display_currency_premium_sale,
	       m_display_lucky_event, m_display_profit_boost, m_display_profit_boost_active, m_display_tournament,
	       m_display_video_event, m_label_lucky_event, m_label_profit_per_minute,
	       m_label_profit_per_minute_base, m_label_profit_per_minute_bonus, m_label_profit_per_minute_verbose,
	       m_label_timer_currency_premium_sale, m_widget_profit_per_second,
	       m_tweens_currency_premium_sale_pulse, m_tweens_currency_premium_sale_warning,
	       m_player_level_threshold_product_candy)
	ACTIONS(on_currency_premium_click, on_currency_premium_unavailable_click, on_currency_soft_click,
	        on_currency_soft_unavailable_click, on_currency_treat_click, on_currency_treat_unavailable_click,
	        on_profit_boost_click, on_profit_per_second__click)

	static inline engine::Event<> on_hud_top_show_event;
	static inline engine::Event<> on_hud_top_dismiss_event;

	void refresh() override;
	void toggle_tournament_display(bool is_visible);

	// ---- Counters. A type without a counter uses one of the same category; without that, nothing happens.
	WidgetCurrency* get_widget(CurrencyType currency_type, bool include_inactive = false) const;
	bool is_updating(CurrencyType currency_type) const; // whether the counter is counting up or down
	void pause(SceneNode requester, CurrencyType currency_type);
	void unpause(SceneNode requester, CurrencyType currency_type);
	void pause_all_widgets(SceneNode requester);
	void unpause_all_widgets(SceneNode requester);
	void pull_to_foreground(CurrencyType currency_type);
	void restore_parent(CurrencyType currency_type);
	bool IsUpdatingWidgets() const { return bool(m_coroutine_update_widgets); } // true just after a refresh

	// ---- Contextual widgets. Each shows only if its own conditions hold too. A toggle cancels the widget's
	// pending delayed toggle.
	void toggle_egg_objective(bool is_visible);
	void toggle_habitat_objective(bool is_visible);
	void toggle_quest_display(bool is_visible);
	void toggle_queued_objects(bool is_visible);
	void wait_to_toggle_egg_objective(bool is_visible);
	void wait_to_toggle_habitat_objective(bool is_visible);
	void wait_to_toggle_quest_display(bool is_visible);
	void wait_to_toggle_queued_objects(bool is_visible);
	template<class T> bool is_idle() const { return is_idle(T::CLASS_NAME); } // T: one of the four widgets
	WidgetEggObjective* get_widget_egg_objective() const;
	WidgetQuest* get_widget(const Ptr<Quest>& quest) const;
	WidgetQuest* get_widget(QuestCategory category) const;

	// ---- Fly-offs into the queue counter
	void show_flyoff(const Ptr<QueuedCandy>& candy);
	void show_flyoff(const Ptr<QueuedEgg>& egg);

	// ---- Anchors for fly-offs and tutorials
	engine::SceneObject* FlyoffDestinationEggPoint() const;
	engine::SceneObject* FlyoffOriginEggObjective() const;
	engine::SceneObject* FlyoffDestinationHabitatPoint() const;
	engine::SceneObject* FlyoffDestinationQueuedObjects() const;
	engine::SceneObject* FlyoffOriginQueuedObjects() const { return FlyoffDestinationQueuedObjects(); }
	engine::SceneObject* TransformWidgetObjective() const; // the objective that is shown, or null

	// ---- Taps
	void on_currency_premium_click();
	void on_currency_soft_click();
	void on_currency_treat_click();
	void on_currency_premium_unavailable_click() { show_shop_locked(m_widget_button_currency_premium); }
	void on_currency_soft_unavailable_click() { show_shop_locked(m_widget_button_currency_soft); }
	void on_currency_treat_unavailable_click() { show_shop_locked(m_widget_button_currency_treat); }
	void on_profit_boost_click();
	void on_profit_per_second__click();

protected:
	void on_show_start() override;
	void send_events_on_show() override { on_hud_top_show_event(); }
	void send_events_on_dismiss() override { on_hud_top_dismiss_event(); }
	void add_listeners() override;
	void on_main_unpause_listener() override;
	double get_timer_seconds(Label label) override;
	void on_timer_changed(Label label, double seconds) override;
	void on_timer_complete(Label label) override;

private:
	using Display = engine::Ref<engine::SceneObject>;

	engine::Routine update_widgets_routine();
	void show_shop(const Arguments& arguments, const WidgetButton* button);
	void show_shop_locked(const engine::Ref<WidgetButton>& button);
	void set_profit_per_minute();
	void update_precision();
	void refresh_currency_premium_sale();
	void hide_currency_premium_sale();
	void refresh_lucky_event();
	void refresh_profit_boost();
	void refresh_video_event();
	void on_number_format_change();
	void on_press_listener();

	// ---- In hud_top_widgets.cpp
	bool is_idle(std::string_view class_name) const;
	void toggle_all_widgets(bool is_visible);
	void on_egg_objective_changed_listener(const Ptr<ObjectiveDefinition>& definition);
	void on_habitat_objective_changed_listener(const Ptr<ObjectiveDefinition>& definition);
	void on_feed_mode_listener(bool is_feed_mode);
	void on_move_mode_listener(bool is_move_mode);
	void on_queue_candy_changed_listener(const Ptr<QueuedCandy>& candy, bool is_queued);
	void on_queue_egg_changed_listener(const Ptr<QueuedEgg>& egg, bool is_queued);
	void on_product_candy_purchased_listener(ProductCandy&, const Ptr<Candy>&, const CurrencyDelta& price,
	                                         PurchaseType, ValidationBehavior*);
	void on_screen_show_listener();

	List<WidgetCurrency> m_widgets_currency;
	engine::Ref<WidgetButton> m_widget_button_currency_premium;
	engine::Ref<WidgetButton> m_widget_button_currency_soft;
	engine::Ref<WidgetButton> m_widget_button_currency_treat;

	engine::Ref<WidgetEggObjective> m_widget_egg_objective;
	engine::Ref<WidgetHabitatObjective> m_widget_habitat_objective;
	engine::Ref<WidgetQuestDisplay> m_widget_quest_display;
	engine::Ref<WidgetQueuedObjects> m_widget_queued_objects;
	float m_delay_egg_objective = 0;                    // seconds
	float m_delay_habitat_objective = 0;                // seconds
	float m_delay_quest_display = 0;                    // seconds
	float m_delay_queued_objects = 0;                   // seconds
	int32_t m_player_level_threshold_product_candy = 0; // below this level a bought candy shows its price

	Display m_display_currency_premium_sale;
	Display m_display_lucky_event;
	Display m_display_profit_boost;
	Display m_display_profit_boost_active;
	Display m_display_tournament;
	Display m_display_video_event;
	Label m_label_lucky_event;
	Label m_label_timer_currency_premium_sale;
	Tweens m_tweens_currency_premium_sale_pulse;
	Tweens m_tweens_currency_premium_sale_warning;

	Label m_label_profit_per_minute;
	engine::Ref<WidgetBase> m_widget_profit_per_second; // the breakdown panel with the next three labels
	Label m_label_profit_per_minute_base;
	Label m_label_profit_per_minute_bonus;
	Label m_label_profit_per_minute_verbose;

	int32_t m_double_precision = 10;
	bool m_is_currency_premium_clicked = false;
	bool m_is_currency_premium_warning = false;
	double m_time_currency_premium_pulsed = 0; // game time
	bool m_is_tween_skipped_on_quests = false;
	bool m_is_tween_skipped_on_queue = false;
	engine::RoutineSlot m_coroutine_update_widgets;
	engine::RoutineSlot m_wait_to_toggle_egg_objective;
	engine::RoutineSlot m_wait_to_toggle_habitat_objective;
	engine::RoutineSlot m_wait_to_toggle_quest_display;
	engine::RoutineSlot m_wait_to_toggle_queued_objects;
};

} // namespace game
