// Times one stage of an animation that is driven by code.
#pragma once

namespace game {

// Times are in seconds of the frame clock. The duration must be positive.
class StateTimer {
public:
	void begin(float duration, float time_begin_offset = 0); // an offset above 0 is a delay
	float tick(); // returns the elapsed fraction: below 0 before the start, above 1 after the end
	bool IsDone() const { return m_time_remaining <= 0; }
	bool process_skip(bool skip); // always finishes the timer; returns `skip`, for use in a condition

	float Duration() const { return m_duration; }
	float InverseDuration() const { return m_duration > 0 ? 1 / m_duration : 0; }
	double TimeBegin() const { return m_time_begin; }
	float TimeElapsed() const { return m_time_elapsed; }
	float TimeRemaining() const { return m_time_remaining; }
	float t() const { return m_duration > 0 ? m_time_elapsed / m_duration : 1; }

private:
	double m_time_begin = 0;
	float m_duration = 0;
	float m_time_elapsed = 0;
	float m_time_remaining = 0;
};

} // namespace game
