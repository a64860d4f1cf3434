/*
 * Runs a sequence of clips by timer. Each call of play_random makes one pass: it counts down the
 * current branch or starts a new one, then schedules itself again. m_current_branch and m_state
 * carry the branch and its clip from pass to pass; stop clears both, so the next call draws a new
 * branch.
 */
#include "game/fx/animation/animation_random.h"

#include "engine/motion/animation.h"
#include "engine/motion/clip.h"
#include "engine/objects/scene_object.h"
#include "framework/runtime/lifecycle/coroutine_helper.h"
#include "framework/runtime/numbers/random_helper.h"

namespace game {

engine::AnimationClip* AnimationRandom::AnimationBranch::Clip() const { return m_clip.get(); }

float AnimationRandom::AnimationBranch::Delay() const
{
	// A maximum that is not above the minimum gives a fixed pause: 2 and 0 return 2.
	return m_delay_min >= m_delay_max ? m_delay_min : hadrix::RandomHelper::random(m_delay_min, m_delay_max);
}

void AnimationRandom::on_enable()
{
	PausableAnimation::on_enable();
	if (m_play_on_enable) play_random();
}

void AnimationRandom::play_random()
{
	if (!m_animation) return;
	// A branch that starts with LoopsRemaining at 2 gets three passes: the one that starts it and
	// two that count down.
	if (m_current_branch && m_current_branch->LoopsRemaining() > 0)
		m_current_branch->set_LoopsRemaining(m_current_branch->LoopsRemaining() - 1);
	else if (!start_next_branch())
		return;
	// Read after the branch may have changed, so the new clip's length applies. The pause is drawn
	// anew for each pass.
	const float pass = m_current_branch->Delay() + m_current_branch->Clip()->length();
	hadrix::CoroutineHelper::wait_to_call(this, [this] { play_random(); }, m_wait_to_play, pass);
}

bool AnimationRandom::start_next_branch()
{
	m_current_branch = RandomBranch::draw_next(m_branches, m_current_branch);
	const engine::AnimationClip* const clip = m_current_branch ? m_current_branch->Clip() : nullptr;
	if (!clip || !m_animation->state(clip->name())) return false;

	// A looping or frozen clip never completes, so the next one cannot wait for it.
	const bool starts_now = m_state && (m_state->is_looping() || m_state->speed == 0);
	m_state = m_animation->cross_fade_queued(clip->name(), m_current_branch->CrossFade(), starts_now);
	m_state->layer = m_layer;
	m_state->is_additive = m_current_branch->BlendMode() == AnimationBlendMode::Additive;
	m_current_branch->set_LoopsRemaining(m_current_branch->LoopMin());
	return true;
}

void AnimationRandom::stop()
{
	stop_routines();
	m_current_branch = nullptr;
	m_state = nullptr;
}

void AnimationRandom::set_frozen(bool is_frozen)
{
	// start_next_branch tests for this zero speed.
	if (m_state) m_state->speed = is_frozen ? 0 : 1;
}

} // namespace game
