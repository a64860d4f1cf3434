// Keeps an object alive with an endless random sequence of clips.
#pragma once

#include "game/fx/animation/pausable_animation.h"
#include "game/fx/animation/random_branch.h"

namespace engine {
class Animation;
class AnimationClip;
class AnimationState;
} // namespace engine

namespace game {

ENUM(AnimationBlendMode, Blend = 0, Additive = 1)

class AnimationRandom : public PausableAnimation {
	COMPONENT(AnimationRandom, PausableAnimation)
	FIELDS(m_animation, m_branches, m_play_on_enable, m_layer)
	ACTIONS(play_random, stop)

	class AnimationBranch : public RandomBranch {
		RECORD(AnimationBranch, RandomBranch)
		FIELDS(m_clip, m_cross_fade, m_delay_min, m_delay_max, m_blend_mode)

		engine::AnimationClip* Clip() const;
		float CrossFade() const { return m_cross_fade; }
		float Delay() const; // draws the pause after one pass, in seconds
		AnimationBlendMode BlendMode() const { return m_blend_mode; }

	private:
		engine::Ref<engine::AnimationClip> m_clip;
		float m_cross_fade = 0; // seconds
		float m_delay_min = 0;
		float m_delay_max = 0;
		AnimationBlendMode m_blend_mode = AnimationBlendMode::Blend;
	};

	void play_random(); // the next pass; the sequence ends when no branch can be drawn
	void stop();

protected:
	void on_enable() override;
	void set_frozen(bool is_frozen) override;

private:
	bool start_next_branch();

	engine::Ref<engine::Animation> m_animation;
	std::vector<AnimationBranch> m_branches;
	bool m_play_on_enable = true;
	int32_t m_layer = 0;
	engine::Ref<engine::AnimationState> m_state;
	AnimationBranch* m_current_branch = nullptr; // kept while the component is disabled
	engine::RoutineSlot m_wait_to_play;
};

} // namespace game
