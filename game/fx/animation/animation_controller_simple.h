// Plays one clip, stretched to a requested duration.
#pragma once

#include "engine/core/function.h"
#include "game/fx/animation/pausable_animation.h"

#include <string>

namespace engine {
class Animation;
class AnimationClip;
class AnimationState;
} // namespace engine

namespace game {

class AnimationControllerSimple : public PausableAnimation {
	COMPONENT(AnimationControllerSimple, PausableAnimation)
	FIELDS(m_clip_animation, m_cross_fade_length, m_is_clip_fixed_position, m_is_clip_movement, m_use_queue,
	       m_layer)

	// Times are in seconds; an override of 0 selects ClipLength(). The callback runs when the duration has
	// passed. Returns whether the clip keeps its object in place, and false if the player lacks the clip.
	bool play_animation(engine::Animation* animation, float duration_override = 0, float start_time = 0,
	                    std::function<void()> callback = {});
	void stop_animation(engine::Animation* animation); // drops a pending callback

	virtual float ClipLength() const;
	virtual void init() { m_duration = ClipLength(); }
	std::string ClipName() const;
	float Duration() const { return m_duration; }
	void set_Duration(float seconds) { m_duration = seconds; }

protected:
	void on_wake() override { init(); }
	void set_frozen(bool is_frozen) override;

private:
	engine::Ref<engine::AnimationClip> m_clip_animation;
	float m_cross_fade_length = 0.3f; // seconds
	bool m_is_clip_fixed_position = false;
	bool m_is_clip_movement = false; // stretched to the duration even if it loops
	bool m_use_queue = false;        // plays a copy of the clip, so that it can fade into itself
	int32_t m_layer = 0;
	float m_duration = 0;
	engine::Ref<engine::AnimationState> m_state;
	float m_speed = 1;
	engine::RoutineSlot m_wait_for_callback;
};

// Varies the clip's length by a factor that init() draws.
class AnimationControllerRandomSpeed : public AnimationControllerSimple {
	COMPONENT(AnimationControllerRandomSpeed, AnimationControllerSimple)
	FIELDS(m_max_speed_adjustment_factor)

	float ClipLength() const override { return Base::ClipLength() * m_speed_factor; }
	void init() override;

private:
	float m_max_speed_adjustment_factor = 0; // 0.2 gives factors from 0.8 to 1.2
	float m_speed_factor = 0;
};

} // namespace game
