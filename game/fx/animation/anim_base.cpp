/*
 * Loops a choreography by passing control back and forth: enabling waits a random delay and calls
 * play(), whose finished event starts the next wait.
 */
#include "game/fx/animation/anim_base.h"

#include "framework/runtime/lifecycle/coroutine_helper.h"
#include "framework/runtime/numbers/random_helper.h"
#include "game/fx/animation/choreography.h"

namespace game {

void AnimBase::play()
{
	m_bezier_options.reset();
	m_bezier_options.OnFinishedEvent.add([this] { wait_to_play(); }, this);
	if (m_choreography) m_choreography->play(m_bezier_options);
}

void AnimBase::wait_to_play()
{
	// Breaks the loop if the component was disabled during the flight; enabling it starts a new
	// one.
	if (!is_enabled()) return;
	const float delay = hadrix::RandomHelper::random(m_delay_min, m_delay_max);
	hadrix::CoroutineHelper::wait_to_call(this, [this] { play(); }, m_wait_to_play, delay);
}

} // namespace game
