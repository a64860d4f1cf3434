// Plays a swap-out or swap-in clip on several clip players.
#pragma once

#include "engine/core/function.h"
#include "game/fx/animation/pausable_animation.h"

#include <vector>

namespace engine {
class Animation;
class AnimationClip;
} // namespace engine

namespace game {

class SwapAnimationController : public PausableAnimation {
	COMPONENT(SwapAnimationController, PausableAnimation)
	FIELDS(m_swap_out_clip, m_swap_in_clip, m_animations)

	// The callback runs when the clip has played; at once if there is no clip or player.
	void play_swap_out_animation(std::function<void()> callback = {});
	void play_swap_in_animation(std::function<void()> callback = {});
	bool IsPlaying(); // first brings the speed of all clips in line with the game's pause

protected:
	void on_disable() override;
	void set_frozen(bool is_frozen) override;

private:
	void play(engine::AnimationClip* clip, std::function<void()> callback);

	engine::Ref<engine::AnimationClip> m_swap_out_clip;
	engine::Ref<engine::AnimationClip> m_swap_in_clip;
	std::vector<engine::Ref<engine::Animation>> m_animations;
	engine::RoutineSlot m_wait_for_callback;
};

} // namespace game
