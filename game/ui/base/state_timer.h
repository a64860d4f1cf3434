// A stage of an animation that code steps through.
#pragma once

namespace game {

// Seconds of the frame clock; the duration is above 0.
class StateTimer {
public:
	void begin(float duration, float time_begin_offset = 0); // an offset above 0 is a delay
	float tick(); // the part of it that is over: below 0 before it begins, above 1 after its end
	bool IsDone() const { return m_time_remaining <= 0; }
	bool process_skip(bool skip); // finishes it in any case and answers `skip`, for use inside a condition

	float Duration() const { return m_duration; }
	float InverseDuration() const { return m_duration > 0 ? 1 / m_duration : 0; }
	double TimeBegin() const { return m_time_begin; }
	float TimeElapsed() const { return m_time_elapsed; }
	float TimeRemaining() const { return m_time_remaining; }
	float t() const { return m_duration > 0 ? m_time_elapsed / m_duration : 1; }

private:
	double m_time_begin = 0;
	float m_duration = 0, m_time_elapsed = 0, m_time_remaining = 0;
};

} // namespace game
