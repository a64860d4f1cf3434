// Replays a choreography while it is enabled, with a random pause after each flight.
#pragma once

#include "framework/runtime/lifecycle/coroutine_behaviour.h"
#include "game/fx/animation/bezier_path.h"

namespace game {

class Choreography;

class AnimBase : public hadrix::CoroutineBehaviour {
	COMPONENT(AnimBase, hadrix::CoroutineBehaviour)
	FIELDS(m_choreography, m_delay_min, m_delay_max)

	virtual void play();

protected:
	void on_enable() override { wait_to_play(); }

private:
	void wait_to_play();

	engine::Ref<Choreography> m_choreography;
	float m_delay_min = 1; // seconds
	float m_delay_max = 1;
	BezierPath::Options m_bezier_options;
	engine::RoutineSlot m_wait_to_play;
};

} // namespace game
