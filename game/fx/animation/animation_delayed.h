// Plays an object's default clip after a random delay, once or repeatedly.
#pragma once

#include "framework/runtime/lifecycle/coroutine_behaviour.h"

namespace engine {
class Animation;
}

namespace game {

class AnimationDelayed : public hadrix::CoroutineBehaviour {
	COMPONENT(AnimationDelayed, hadrix::CoroutineBehaviour)
	FIELDS(m_animation, m_delay_min, m_delay_max, m_random_repeat)
	ACTIONS(play_delayed_animation)

	void play_delayed_animation(); // does nothing if both delays are 0
	engine::Animation* Animation() const;

protected:
	void on_enable() override { play_delayed_animation(); }

private:
	engine::Ref<engine::Animation> m_animation;
	float m_delay_min = 0; // seconds
	float m_delay_max = 0;
	bool m_random_repeat = false;
	engine::RoutineSlot m_wait_to_play;
	engine::RoutineSlot m_wait_to_repeat;
};

} // namespace game
