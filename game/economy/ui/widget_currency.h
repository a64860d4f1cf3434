// The counter of one currency.
#pragma once

#include "game/economy/wallet/currency.h"
#include "game/ui/base/widget_base.h"

namespace game {

class WidgetImage;

// Counts towards the balance over several frames, slowing as it gets closer. Code that sends fly-offs to the
// counter pauses it and unpauses it when the first one lands.
class WidgetCurrency : public WidgetBase {
	COMPONENT(WidgetCurrency, WidgetBase)
	FIELDS(m_currency_type, m_label, m_widget_image, m_display_max, m_flyoff_destination,
	       m_flyoff_text_origin, m_frame_delta, m_frame_delta_threshold, m_precision, m_precision_scientific,
	       m_trim_zeros)

	game::CurrencyType CurrencyType() const { return m_currency_type; }
	void change_currency_type(game::CurrencyType type);
	engine::SceneObject* FlyoffDestination() const;
	engine::SceneObject* FlyoffTextOrigin() const;

	bool IsUpdating() const { return bool(m_coroutine_update); }
	bool IsPaused() { return m_mutex_pause && m_mutex_pause->IsLocked(); }
	void pause(SceneNode requester) { MutexPause().latch(requester); }
	void unpause(SceneNode requester) { MutexPause().release(requester); }
	void update_display(bool is_immediate);
	void refresh() override;

protected:
	static constexpr double REQUIRED_DELTA = 0.25; // minimum step, before the speed is applied
	virtual void update_text(double quantity);
	void on_show_start() override;
	void on_enable() override;
	void on_disable() override;
	void add_listeners() override;

private:
	Mutex& MutexPause();
	double get_amount() const;
	void update_immediate();
	engine::Routine update_routine();
	void on_currency_changed_listener(Currency&, double, CurrencySource) { update_display(false); }
	void on_currency_patch_listener(game::CurrencyType, double, double) { update_display(true); }
	void on_refresh_listener() { refresh(); }

	game::CurrencyType m_currency_type = game::CurrencyType::Invalid;
	engine::Ref<engine::UILabel> m_label;
	engine::Ref<WidgetImage> m_widget_image;
	engine::Ref<engine::SceneObject> m_display_max;        // shown while the balance is at its maximum
	engine::Ref<engine::SceneObject> m_flyoff_destination; // null: this widget's object
	engine::Ref<engine::SceneObject> m_flyoff_text_origin; // null: this widget's object
	float m_frame_delta = 5;
	float m_frame_delta_threshold = 1;
	int32_t m_precision = 2;
	int32_t m_precision_scientific = 2;
	bool m_trim_zeros = true;

	double m_value = 0; // the amount currently displayed
	std::unique_ptr<Mutex> m_mutex_pause;
	engine::RoutineSlot m_coroutine_update;
};

} // namespace game
