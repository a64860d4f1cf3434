// A timer that counts seconds down.
#pragma once

#include "framework/services/timers/timer.h"

namespace hadrix {

class TimerDuration : public Timer {
public:
	static constexpr const char* TIMER_REMAINING_DURATION_KEY = "RemainingDuration";
	static constexpr const char* TIMER_RECURRING_KEY = "RecurringEnabled";
	static constexpr const char* TIMER_PAUSABLE_KEY = "PausingEnabled";

	bool IsPausable() const { return m_timer_pausable; }
	bool IsRecurring() const { return m_timer_recurring; }
	void pause_timer(bool paused)
	{
		if (m_timer_pausable) m_paused = paused;
	}

	TimeSpan TimeRemaining() const override { return TimeSpan::from_seconds(m_remaining_duration); }
	TimeSpan OriginalDuration() const override { return TimeSpan::from_seconds(m_original_duration); }
	Date TargetDate() const override;
	std::string text() const override;

protected:
	using Timer::Timer;

	float m_original_duration = 0;   // seconds
	double m_remaining_duration = 0; // seconds; a float of hours is too coarse to subtract a frame from
	bool m_timer_pausable = true;
	bool m_timer_recurring = true;
};

} // namespace hadrix
