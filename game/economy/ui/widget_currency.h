// The counter of one currency.
#pragma once

#include "game/economy/wallet/currency.h"
#include "game/ui/base/widget_base.h"

namespace engine {
class ParticleSystem;
class UIBasicSprite;
class UIPanel;
} // namespace engine

namespace game {

class WidgetImage;

// Counts towards the balance over several frames, fast at first. A caller that flies currency to the counter
// pauses it until the first icon lands, and may lift it above the popups meanwhile. An idle counter runs no
// code per frame.
class WidgetCurrency : public WidgetBase {
	COMPONENT(WidgetCurrency, WidgetBase)
	FIELDS(m_currency_type, m_label, m_label_name, m_widget_image, m_display_max, m_progress_bar,
	       m_progress_bar_width_max, m_panel_foreground, m_flyoff_destination, m_flyoff_text_origin,
	       m_tween_impact, m_min_impact_time, m_impact_particles, m_min_particle_time, m_frame_delta,
	       m_frame_delta_threshold, m_precision, m_precision_scientific, m_trim_zeros, m_show_resource_name)

	static constexpr double REQUIRED_DELTA = 0.25; // The smallest step, before the speed factor.

	// ---- The currency
	game::CurrencyType CurrencyType() const { return m_currency_type; }
	void change_currency_type(game::CurrencyType type);
	double get_amount() const; // The balance; 0 for Invalid.
	bool IsCurrencyPremium() const;
	bool IsCurrencySoft() const;
	bool IsQuest() const;
	bool IsTokenGacha() const;
	bool IsTreat() const { return m_currency_type == game::CurrencyType::Treat; }

	// ---- The text
	void refresh() override;
	void update_display(bool is_immediate); // Does nothing while paused.
	void update_text();
	void set_precision(); // from the player's number format
	bool IsUpdating() const { return bool(m_coroutine_update); }
	bool IsNameShowing() const { return m_show_resource_name; }
	void set_IsNameShowing(bool is_showing);
	int32_t ProgressBarWidthMax() const { return m_progress_bar_width_max; }

	// ---- Fly-offs. Both places default to the counter's own object. The text also starts there while a
	// screen covers the HUD.
	engine::SceneObject* FlyoffDestination() const;
	engine::SceneObject* FlyoffTextOrigin() const;

	// ---- Pausing. A pull delay of 0 seconds or more also lifts the counter to the foreground.
	Mutex& MutexPause();
	bool IsPaused() { return m_mutex_pause && m_mutex_pause->IsLocked(); }
	void pause(SceneNode requester, float pull_delay = -1);
	void unpause(SceneNode requester) { MutexPause().release(requester); }

	// ---- The foreground panel above the popups. A lifted counter takes no input, whatever the flag says.
	bool IsPulledToForeground() const;
	void pull_to_foreground(bool disable_collision);
	void pull_to_foreground(float delay, bool disable_collision);
	void restore_parent();
	void cache_transform_data();

protected:
	virtual void update_progress_bar(double /*value*/) {} // Called with each displayed value.
	virtual void update_immediate();
	virtual void update_widgets() {} // Called when a count has ended.
	void update_progress_bar(double progress, double total, bool is_max, bool is_percentage);
	double DisplayedValue() const { return m_value; } // A count may not have brought it to the balance yet.
	void show_value();                                // Draws that amount.

	void on_wake() override;
	void on_enable() override;
	void on_disable() override;
	void on_show_start() override;
	void on_dismiss_start() override;
	void add_listeners() override;

private:
	engine::Routine update_routine();
	bool count_one_frame(); // Returns true when the displayed value has reached the balance.

	bool update_impact(); // These three return whether an effect still plays.
	bool update_impact_particles();
	bool update_impact_tween();
	bool IsImpactPlaying() const;
	void stop_impact();

	void reset_looks();
	void toggle_pause(bool is_locked);
	void on_currency_changed_listener() { update_display(/*is_immediate=*/false); }
	void on_currency_patch_listener() { update_display(/*is_immediate=*/true); }
	void on_number_format_changed_listener();

	game::CurrencyType m_currency_type = game::CurrencyType::Invalid;
	Label m_label;
	Label m_label_name;
	engine::Ref<WidgetImage> m_widget_image;
	engine::Ref<engine::SceneObject> m_display_max; // Active while the balance is at its maximum.
	engine::Ref<engine::UIBasicSprite> m_progress_bar;
	int32_t m_progress_bar_width_max = 0;
	engine::Ref<engine::UIPanel> m_panel_foreground;
	engine::Ref<engine::SceneObject> m_flyoff_destination;
	engine::Ref<engine::SceneObject> m_flyoff_text_origin;
	engine::Ref<engine::Tween> m_tween_impact; // A looping pulse, played while fly-offs land.
	float m_min_impact_time = 0;               // seconds
	List<engine::ParticleSystem> m_impact_particles;
	float m_min_particle_time = 0;     // seconds
	float m_frame_delta = 5;           // The share of the remaining difference that is counted per second.
	float m_frame_delta_threshold = 1; // A smaller difference is not counted.
	int32_t m_precision = 2;
	int32_t m_precision_scientific = 2;
	bool m_trim_zeros = true;
	bool m_show_resource_name = false;

	double m_value = 0; // The displayed amount.
	double m_goal = 0;  // The balance towards which the last frame counted.
	int32_t m_current_precision = 2;
	double m_time_impact_end = -1; // Frame-clock seconds; -1 while the effect is off.
	double m_time_particles_end = -1;
	float m_pull_delay = -1;
	engine::Ref<engine::SceneObject> m_home_parent;
	engine::Vec3 m_home_position;
	size_t m_home_index = 0; // among its siblings
	std::unique_ptr<Mutex> m_mutex_pause;
	engine::RoutineSlot m_coroutine_update;
	engine::RoutineSlot m_wait_to_pull;
};

} // namespace game
