#include "game/ui/base/state_timer.h"

#include "engine/core/loop.h"

namespace game {

static double now() { return engine::Loop::current().time().now; }

void StateTimer::begin(float duration, float time_begin_offset)
{
	m_duration = duration;
	m_time_begin = now() + time_begin_offset;
	tick();
}

float StateTimer::tick()
{
	m_time_elapsed = float(now() - m_time_begin);
	m_time_remaining = m_duration - m_time_elapsed;
	return t();
}

bool StateTimer::process_skip(bool skip)
{
	m_time_elapsed = m_duration;
	m_time_remaining = 0;
	return skip;
}

} // namespace game
