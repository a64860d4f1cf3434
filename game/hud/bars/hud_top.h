// The top bar, with the player's currency counters.
#pragma once

#include "game/enums/currency_type.h"
#include "game/ui/base/ui_base.h"

namespace game {

class QueuedCandy;
class WidgetButton;
class WidgetCurrency;
class WidgetQueuedObjects;
enum class CandySource : int32_t;

// Currency fly-offs land on its counters. It also shows the queue of objects waiting for a board socket.
class HUDTop : public UIBase {
	COMPONENT(HUDTop, UIBase)
	FIELDS(m_widgets_currency, m_widget_button_currency_premium, m_widget_button_currency_soft,
	       m_widget_button_currency_treat, m_widget_queued_objects, m_label_profit_per_minute)
	ACTIONS(on_currency_premium_click, on_currency_soft_click, on_currency_treat_click)

	static inline engine::Event<> on_hud_top_show_event;
	static inline engine::Event<> on_hud_top_dismiss_event;

	// ---- Counters. A type without a counter uses one of the same category.
	WidgetCurrency* get_widget(CurrencyType type, bool include_inactive = false) const;
	bool is_updating(CurrencyType type) const;
	void pause(SceneNode requester, CurrencyType type);
	void unpause(SceneNode requester, CurrencyType type);
	engine::SceneObject* get_flyoff_destination(CurrencyType type) const;

	// ---- The queue
	void toggle_queued_objects(bool is_visible);
	engine::SceneObject* FlyoffOriginQueuedObjects() const;
	engine::SceneObject* FlyoffDestinationQueuedObjects() const;
	// Placeholder: the position of WidgetEggObjective.
	engine::SceneObject* FlyoffOriginEggObjective() const { return nullptr; }

	void refresh() override;
	void on_currency_premium_click() { show_shop(UISource::HUDTopButtonCurrencyPremium); }
	void on_currency_soft_click() { show_shop(UISource::HUDTopButtonCurrencySoft); }
	void on_currency_treat_click() { show_shop(UISource::HUDTopButtonCurrencyTreat); }

protected:
	void send_events_on_show() override { on_hud_top_show_event(); }
	void send_events_on_dismiss() override { on_hud_top_dismiss_event(); }
	void add_listeners() override;

private:
	static void show_shop(UISource source);
	void show_flyoff(const QueuedCandy& candy);
	void on_queue_candy_changed_listener(const std::shared_ptr<QueuedCandy>& candy, bool is_queued);

	std::vector<engine::Ref<WidgetCurrency>> m_widgets_currency;
	engine::Ref<WidgetButton> m_widget_button_currency_premium;
	engine::Ref<WidgetButton> m_widget_button_currency_soft;
	engine::Ref<WidgetButton> m_widget_button_currency_treat;
	engine::Ref<WidgetQueuedObjects> m_widget_queued_objects;
	engine::Ref<engine::UILabel> m_label_profit_per_minute;
};

} // namespace game
