/*
 * Holds the clip on its first frame for a random time before playing it, and in repeat mode
 * schedules the same call again, so that each round draws a new delay.
 */
#include "game/fx/animation/animation_delayed.h"

#include "engine/objects/scene_object.h"
#include "framework/runtime/lifecycle/coroutine_helper.h"
#include "framework/runtime/numbers/random_helper.h"
#include "game/fx/animation/animation_helper.h"

namespace game {

using hadrix::CoroutineHelper;

engine::Animation* AnimationDelayed::Animation() const { return m_animation.get(); }

void AnimationDelayed::play_delayed_animation()
{
	if (!m_animation || !m_animation->clip() || (m_delay_min == 0 && m_delay_max == 0)) return;
	AnimationHelper::reset(m_animation);
	const float delay = hadrix::RandomHelper::random(m_delay_min, m_delay_max);
	CoroutineHelper::wait_to_call(this, [this] { m_animation->play(); }, m_wait_to_play, delay);
	if (!m_random_repeat) return;
	m_animation->set_wrap(engine::AnimationState::Wrap::Once);
	// The delay is counted again because this timer starts together with the first: a 2 s delay
	// and a 1.5 s clip repeat after 3.5 s.
	CoroutineHelper::wait_to_call(
	    this, [this] { play_delayed_animation(); }, m_wait_to_repeat, delay + m_animation->clip()->length());
}

} // namespace game
