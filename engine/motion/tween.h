// Tweens: animation from one value to another.
#pragma once

#include "engine/objects/callback_list.h"
#include "engine/objects/class.h"
#include "engine/objects/component.h"
#include "engine/values/curve.h"

#include <vector>

namespace engine {

// Base class that handles a tween's timing; subclasses apply the value. The factor runs from 0 (start) to 1
// (end). A tween runs while it is enabled and its object is active, and disables itself when it finishes.
class Tween : public Component {
	COMPONENT(Tween, Component)
	FIELDS(m_style, m_duration, m_delay, m_curve, m_on_finished, m_plays_by_itself)

public:
	CLASS_ENUM(Style, Once, Loop, PingPong)
	Style style() const { return m_style; }
	void set_style(Style style) { m_style = style; }
	float duration() const { return m_duration; } // seconds
	void set_duration(float seconds) { m_duration = seconds; }
	float delay() const { return m_delay; } // seconds before it starts
	void set_delay(float seconds) { m_delay = seconds; }
	void set_curve(Curve curve) { m_curve = std::move(curve); } // easing curve; may overshoot
	void set_plays_by_itself(bool plays);                       // play whenever the object is activated
	CallbackList& on_finished() { return m_on_finished; }

	float play_time() const; // seconds, including the delay; 0 for a tween that repeats forever
	bool is_playing() const { return is_enabled() && m_is_running; }
	float factor() const { return m_factor; }

	// Plays forward or backward from the current factor; with `forward` and `reset`, restarts from 0. Returns
	// play_time().
	float play(bool forward = true, bool reset = true);
	virtual void ResetToBeginning(); // also sets the direction to forward
	void sample(float factor, bool is_finished);
	void skip(); // jumps to the end; does nothing if the tween repeats forever
	void stop() { set_enabled(false); }

	// Applies the factor, after easing.
	virtual void OnUpdate(float /*factor*/, bool /*is_finished*/) {}
	virtual void SetStartToCurrentValue() {}
	virtual void SetEndToCurrentValue() {}
	virtual void SetCurrentValueToStart() { sample(0, false); }
	virtual void SetCurrentValueToEnd() { sample(1, false); }

protected:
	void on_wake() override;
	void on_enable() override;
	void on_disable() override { m_was_played = false; }
	void on_frame(float delta) override;

private:
	void finish();

	Style m_style = Style::Once;
	float m_duration = 1;
	float m_delay = 0;
	Curve m_curve; // empty means linear
	CallbackList m_on_finished;
	bool m_plays_by_itself = false;
	// m_was_played: play() was called since the tween was last disabled.
	bool m_is_running = false;
	bool m_was_played = false;
	float m_factor = 0;
	float m_direction = 1;
	float m_wait = 0;
};

// Plays all the tweens and returns the longest play time. `last` receives the tween that ends last (the first
// one, on a tie).
float play(const std::vector<Ref<Tween>>& tweens, bool forward = true, bool reset = true,
           Ref<Tween>* last = nullptr);

} // namespace engine
