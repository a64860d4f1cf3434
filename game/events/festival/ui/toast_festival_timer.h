// Advertises the festival with the time that its state has left.
#pragma once

#include "game/hud/toasts/toast_base.h"

namespace game {

class WidgetCurrency;

class ToastFestivalTimer : public ToastBase {
	COMPONENT(ToastFestivalTimer, ToastBase)
	FIELDS(m_display_preview, m_display_active, m_display_concluding, m_widget_currency, m_threshold_currency,
	       m_label_timer)

	std::string SaveKeyTimeDismissed() const override { return "ToastFestivalTimer::TimeDismissed"; }
	bool is_relevant() override;
	void refresh() override;
	void on_click() override;

protected:
	void add_listeners() override;
	double get_timer_seconds(Label label) override;

private:
	bool is_below_threshold() const;
	void on_currency_festival_changed_listener();

	engine::Ref<engine::SceneObject> m_display_preview;
	engine::Ref<engine::SceneObject> m_display_active;
	engine::Ref<engine::SceneObject> m_display_concluding;
	engine::Ref<WidgetCurrency> m_widget_currency;
	int32_t m_threshold_currency = 0; // from this balance on, the counter leaves out the currency's name
	Labels m_label_timer;
};

} // namespace game
