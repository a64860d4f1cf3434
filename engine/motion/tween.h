// Motion from one value to another.
#pragma once

#include "engine/core/callback_list.h"
#include "engine/core/class.h"
#include "engine/core/component.h"
#include "engine/core/curve.h"

#include <vector>

namespace engine {

// The time of a motion: derived classes say what moves. It runs while it is enabled, and disables itself at
// its end; away from the screen it rests. It has its beginning at factor 0 and its end at 1.
class Tween : public Component {
	COMPONENT(Tween, Component)
	FIELDS(m_style, m_duration, m_delay, m_curve, m_on_finished, m_plays_by_itself)

public:
	CLASS_ENUM(Style, Once, Loop, PingPong)
	Style style() const { return m_style; }
	void set_style(Style style) { m_style = style; }
	float duration() const { return m_duration; } // seconds
	void set_duration(float seconds) { m_duration = seconds; }
	float delay() const { return m_delay; } // before it moves
	void set_delay(float seconds) { m_delay = seconds; }
	void set_curve(Curve curve) { m_curve = std::move(curve); } // from factor to factor; may overshoot
	void set_plays_by_itself(bool plays);                       // whenever its object is shown
	CallbackList& on_finished() { return m_on_finished; }

	float play_time() const; // with the delay; 0 when it has no end
	bool is_playing() const { return is_enabled() && m_is_running; }
	float factor() const { return m_factor; }

	// Towards its end or back to its beginning: from where it is, or forward from the very beginning. Answers
	// its play time.
	float play(bool forward = true, bool reset = true);
	virtual void ResetToBeginning(); // and plays forward from there, if it plays
	void sample(float factor, bool is_finished);
	void skip(); // to its end, when it has one
	void stop() { set_enabled(false); }

	// Shows the factor, which the curve has shaped.
	virtual void OnUpdate(float /*factor*/, bool /*is_finished*/) {}
	virtual void SetStartToCurrentValue() {}
	virtual void SetEndToCurrentValue() {}
	virtual void SetCurrentValueToStart() { sample(0, false); }
	virtual void SetCurrentValueToEnd() { sample(1, false); }

protected:
	void on_wake() override;
	void on_enable() override;
	void on_disable() override { m_is_asked = false; }
	void on_frame(float delta) override;

private:
	void finish();

	Style m_style = Style::Once;
	float m_duration = 1, m_delay = 0;
	Curve m_curve; // none: the straight line
	CallbackList m_on_finished;
	bool m_plays_by_itself = false;
	bool m_is_running = false, m_is_asked = false; // asked: by play(), since it was last disabled
	float m_factor = 0, m_direction = 1, m_wait = 0;
};

// Plays them all and answers the longest play time. `last` is the one that ends last: the first of equals.
float play(const std::vector<Ref<Tween>>& tweens, bool forward = true, bool reset = true,
           Ref<Tween>* last = nullptr);

} // namespace engine
