/*
 * Keeps the start, end and coefficient of a timed multiplier and answers what it does at a given
 * time. The base class does the arithmetic through virtual accessors, so TimedEffect can redirect
 * the values to the save without repeating the logic. The pause state stays in the base class in
 * memory, and a pause is made up for by moving the end when it is over.
 */
#include "game/base/timed_effect.h"

#include "game/base/game_clock.h"

#include <algorithm>

namespace game {

double TimedEffectBase::SecondsRemaining() const
{
	return IsPaused() ? m_seconds_remaining_paused : std::max(0.0, TimeEnd() - s_game_clock.current_time);
}

double TimedEffectBase::SecondsPaused() const
{
	return IsPaused() ? std::max(0.0, s_game_clock.current_time - TimePaused()) : 0;
}

void TimedEffectBase::start(double duration)
{
	if (duration <= 0) return;
	const double now = s_game_clock.current_time;
	// An effect that has already ended gets a new start time. One still running keeps its old one,
	// but its end is counted from now and not added to the old end.
	if (TimeEnd() < now) set_TimeStart(now);
	set_TimeEnd(now + duration);
	clear_pause();
}

void TimedEffectBase::add_time(double seconds)
{
	if (seconds <= 0) return;
	if (TimeEnd() <= 0)
		start(seconds);
	else
		set_TimeEnd(TimeEnd() + seconds);
}

void TimedEffectBase::end()
{
	set_TimeEnd(s_game_clock.current_time);
	clear_pause();
}

void TimedEffectBase::pause()
{
	if (IsPaused()) return;
	// The order matters: once m_time_paused is set, SecondsRemaining() returns the stored value
	// instead of calculating it.
	m_seconds_remaining_paused = SecondsRemaining();
	m_time_paused = s_game_clock.current_time;
}

// Moves the end by the length of the pause. With an end of 100, a pause at 40 and a return at 55,
// the end becomes 115, so 60 seconds remain as before.
void TimedEffectBase::unpause()
{
	if (!IsPaused()) return;
	// One that was never started has no end to move.
	if (TimeEnd() > 0) add_time(s_game_clock.current_time - TimePaused());
	clear_pause();
}

void TimedEffectBase::clear_pause() { m_seconds_remaining_paused = m_time_paused = 0; }

double TimedEffectBase::apply_coefficient(double value, double time) const
{
	// Both ends of the period are included. A coefficient of 0 counts as unset and leaves the
	// value unchanged instead of making it zero.
	const bool holds = Coefficient() > 0 && TimeStart() <= time && time <= TimeEnd() && !IsPaused();
	return holds ? value * Coefficient() : value;
}

TimedEffect::TimedEffect(const std::string& prefix)
    : m_time_start(prefix + "TimeStart", in_past),
      m_time_end(prefix + "TimeEnd", m_time_start),
      m_coefficient(prefix + "Coefficient")
{}

TimedEffect::TimedEffect(const std::string& prefix, double coefficient) : TimedEffect(prefix)
{
	m_coefficient = coefficient;
}

TimedEffect::TimedEffect(const std::string& prefix, double coefficient, double duration)
    : TimedEffect(prefix, coefficient)
{
	add_time(duration);
}

TimedEffect::TimedEffect(const std::string& prefix, double coefficient, double time_start, double time_end)
    : TimedEffect(prefix, coefficient)
{
	m_time_end = time_end;
	m_time_start = time_start;
}

void TimedEffect::clear()
{
	m_time_start.remove();
	m_time_end.remove();
	m_coefficient.remove();
}

void TimedEffect::update_coefficient(double coefficient)
{
	// An effect that has run out keeps its old coefficient.
	if (coefficient > 0 && SecondsRemaining() > 0) m_coefficient = coefficient;
}

} // namespace game
