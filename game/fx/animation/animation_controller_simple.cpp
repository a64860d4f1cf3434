/*
 * Plays one clip through a clip player at a speed that fits a requested duration. play_animation()
 * keeps the state it started, so that set_frozen() can halt it and restore its speed, and can
 * schedule a callback for the end of the duration. The random variant scales the clip length that
 * serves as default duration.
 */
#include "game/fx/animation/animation_controller_simple.h"

#include "engine/motion/animation.h"
#include "engine/motion/clip.h"
#include "engine/objects/scene_object.h"
#include "framework/runtime/lifecycle/coroutine_helper.h"
#include "framework/runtime/numbers/random_helper.h"

namespace game {

float AnimationControllerSimple::ClipLength() const
{
	return m_clip_animation ? m_clip_animation->length() : 0;
}

std::string AnimationControllerSimple::ClipName() const
{
	return m_clip_animation ? m_clip_animation->name() : std::string();
}

bool AnimationControllerSimple::play_animation(engine::Animation* animation, float duration_override,
                                               float start_time, std::function<void()> callback)
{
	engine::AnimationState* const state =
	    animation && m_clip_animation ? animation->state(ClipName()) : nullptr;
	if (!state) return false;
	m_duration = duration_override > 0 ? duration_override : ClipLength();
	const bool is_stretched = !m_clip_animation->is_looping() || m_is_clip_movement;
	// A 2 s clip asked to last 4 s runs at 0.5. A looping clip runs at 1 and repeats, unless it is
	// marked as movement. The test for a positive duration avoids a division by zero.
	m_speed = is_stretched && m_duration > 0 ? m_clip_animation->length() / m_duration : 1;

	const float fade = m_cross_fade_length * m_speed;
	// In queue mode the settings below must go to the state returned here, not to the clip's own.
	m_state = m_use_queue ? animation->cross_fade_queued(ClipName(), fade, /*starts_now=*/true) : state;
	m_state->speed = m_speed;
	m_state->time = start_time;
	m_state->layer = m_layer;
	if (!m_use_queue) animation->cross_fade(ClipName(), fade);

	if (callback)
		hadrix::CoroutineHelper::wait_to_call(this, std::move(callback), m_wait_for_callback, m_duration);
	return m_is_clip_fixed_position;
}

void AnimationControllerSimple::stop_animation(engine::Animation* animation)
{
	stop_routines();
	if (animation) animation->stop(ClipName());
}

void AnimationControllerSimple::set_frozen(bool is_frozen)
{
	if (m_state) m_state->speed = is_frozen ? 0 : m_speed;
}

void AnimationControllerRandomSpeed::init()
{
	// Drawn before Base::init(), which takes the duration from the overridden ClipLength(). Until
	// then the factor is 0, and so is that length.
	m_speed_factor =
	    1 + hadrix::RandomHelper::random(-m_max_speed_adjustment_factor, m_max_speed_adjustment_factor);
	Base::init();
}

} // namespace game
