#include "game/fx/animation/swap_animation_controller.h"

#include "game/app/main.h"
#include "game/base/scene_helpers.h"
#include "game/fx/animation/animation_helper.h"

namespace game {

static void freeze_clips(engine::Animation& animation, bool is_frozen)
{
	for (const auto& state : animation.states()) state->speed = is_frozen ? 0 : 1;
}

void SwapAnimationController::play_swap_out_animation(std::function<void()> callback)
{
	play(m_swap_out_clip.get(), std::move(callback));
}

void SwapAnimationController::play_swap_in_animation(std::function<void()> callback)
{
	play(m_swap_in_clip.get(), std::move(callback));
}

void SwapAnimationController::play(engine::AnimationClip* clip, std::function<void()> callback)
{
	if (!clip || m_animations.empty()) {
		if (callback) callback();
		return;
	}
	for (const auto& animation : m_animations) {
		if (!QuibHelper::is_active(animation)) continue;
		clip->set_looping(false);
		animation->play(clip->name());
	}
	if (callback)
		hadrix::CoroutineHelper::wait_to_call(this, std::move(callback), m_wait_for_callback, clip->length());
}

bool SwapAnimationController::IsPlaying()
{
	for (const auto& animation : m_animations)
		if (animation) freeze_clips(*animation, Main::IsPaused());
	return AnimationHelper::is_any_playing(m_animations);
}

void SwapAnimationController::set_frozen(bool is_frozen)
{
	for (const auto& animation : m_animations)
		if (QuibHelper::is_active(animation)) freeze_clips(*animation, is_frozen);
}

void SwapAnimationController::on_disable()
{
	PausableAnimation::on_disable();
	for (const auto& animation : m_animations)
		if (animation) animation->object().set_scale(1);
}

} // namespace game
