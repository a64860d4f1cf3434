// The quick-buy control of the HUD.
#pragma once

#include "game/base/cooldown.h"
#include "game/enums/alert_type.h"
#include "game/shop/ui/products/widget_product_candy.h"

namespace game {

// Sells the board's current quick-buy candy and lets the player step its level up and down.
class WidgetProductCandyQuickBuy : public WidgetProductCandy {
	COMPONENT(WidgetProductCandyQuickBuy, WidgetProductCandy)
	FIELDS(m_widget_button_decrement, m_widget_button_increment, m_widget_button_max,
	       m_quick_buy_increment_alert_timeout, m_widget_candy_info_swap)
	ACTIONS(on_decrement_click, on_increment_click, on_max_click, on_decrement_unavailable_click,
	        on_increment_unavailable_click, on_max_unavailable_click)

	void populate(ProductBase* product) override;
	void refresh() override;
	void refresh_buttons() override;
	void refresh_product(); // binds the quick-buy product and prices it for the current quick-buy candy
	game::CandySource CandySource() const override { return game::CandySource::QuickBuy; }
	engine::SceneObject* TransformButtonIncrement() const;

	void on_decrement_click();
	void on_increment_click();
	void on_max_click();
	void on_decrement_unavailable_click();
	void on_increment_unavailable_click();
	void on_max_unavailable_click() { on_increment_unavailable_click(); }

protected:
	void on_prep_purchase() override;
	void add_listeners() override;
	void on_enable() override;

private:
	engine::Routine swap_routine(Ptr<CandyDefinition> previous);
	void wait_to_suppress_alert();
	void on_wait_to_suppress_alert();
	void on_alert_active_listener(AlertType type, int32_t count);

	engine::Ref<WidgetButton> m_widget_button_decrement;
	engine::Ref<WidgetButton> m_widget_button_increment;
	engine::Ref<WidgetButton> m_widget_button_max;
	float m_quick_buy_increment_alert_timeout = 900;       // seconds until the increment alert is suppressed
	engine::Ref<WidgetCandyInfo> m_widget_candy_info_swap; // shows the previous candy while it leaves
	Ptr<CandyDefinition> m_definition_previous;
	CooldownVolatile m_cooldown;
	engine::RoutineSlot m_coroutine_swap;
	engine::RoutineSlot m_wait_to_suppress_alert;
};

} // namespace game
