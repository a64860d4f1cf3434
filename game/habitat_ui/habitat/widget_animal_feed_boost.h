// The countdown of an animal's feed boost.
#pragma once

#include "game/ui/base/widget_base.h"
#include "game/util/ptr.h"

namespace game {

class Animal;
class Candy;

// Blinks slowly, then fast, as the boost runs out, and dismisses itself at the end unless it is persistent.
class WidgetAnimalFeedBoost : public WidgetBase {
	COMPONENT(WidgetAnimalFeedBoost, WidgetBase)
	FIELDS(m_is_persistent, m_lable_timer, m_threshold_fast, m_threshold_slow, m_tween_fast, m_tween_slow)

	const Ptr<game::Animal>& Animal() const { return m_animal; }
	double SecondsRemaining() const; // With the preview; 0 without an animal.

	void populate(Ptr<game::Animal> animal);
	void set_preview(double seconds); // What the candy held over the animal would add.
	void clear_preview() { set_preview(0); }

protected:
	void add_listeners() override;
	double get_timer_seconds(Label /*label*/) override { return SecondsRemaining(); }
	void start_coroutines() override;
	void on_disable() override;

private:
	void reset_blinking();
	engine::Routine blink_routine();
	void on_animal_feed_listener(const Ptr<game::Animal>& animal, const Ptr<Candy>& candy);

	bool m_is_persistent = false;
	Label m_lable_timer;
	double m_threshold_fast = 0; // seconds left
	double m_threshold_slow = 0;
	engine::Ref<engine::Tween> m_tween_fast;
	engine::Ref<engine::Tween> m_tween_slow;

	Ptr<game::Animal> m_animal;
	double m_seconds_preview = 0;
	engine::RoutineSlot m_coroutine_blink;
};

} // namespace game
