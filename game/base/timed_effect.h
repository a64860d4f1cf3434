// A multiplier that holds from one time of the game clock to another and can be paused.
#pragma once

#include "game/base/saved_time.h"

namespace game {

class TimedEffectBase {
public:
	virtual ~TimedEffectBase() = default;
	virtual double TimeEnd() const { return m_time_end; } // 0: never started
	virtual void set_TimeEnd(double time) { m_time_end = time; }
	virtual double TimeStart() const { return m_time_start; }
	virtual void set_TimeStart(double time) { m_time_start = time; }
	virtual double Coefficient() const { return m_coefficient; }
	virtual void set_Coefficient(double coefficient) { m_coefficient = coefficient; }
	virtual double TimePaused() const { return m_time_paused; } // 0: not paused; never saved

	double SecondsRemaining() const; // constant while paused
	bool IsPaused() const { return TimePaused() != 0; }
	double SecondsPaused() const;
	void start(double duration);   // seconds from now; a running effect keeps its start time
	void add_time(double seconds); // extends a running effect, or starts a new one
	void end();
	void pause();
	void unpause();
	double apply_coefficient(double value, double time) const;

private:
	void clear_pause();
	double m_time_start = 0;
	double m_time_end = 0;
	double m_coefficient = 0;
	double m_time_paused = 0;
	double m_seconds_remaining_paused = 0;
};

// A timed effect that is saved under keys starting with the given prefix.
class TimedEffect : public TimedEffectBase {
public:
	explicit TimedEffect(const std::string& prefix);
	TimedEffect(const std::string& prefix, double coefficient);
	TimedEffect(const std::string& prefix, double coefficient, double duration);
	TimedEffect(const std::string& prefix, double coefficient, double time_start, double time_end);

	double TimeEnd() const override { return m_time_end; }
	void set_TimeEnd(double time) override { m_time_end = time; }
	double TimeStart() const override { return m_time_start; }
	void set_TimeStart(double time) override { m_time_start = time; }
	double Coefficient() const override { return m_coefficient; }
	void set_Coefficient(double coefficient) override { m_coefficient = coefficient; }

	virtual void clear();                        // as if it had never been started
	void update_coefficient(double coefficient); // of a running effect

private:
	SavedTime m_time_start;
	SavedTime m_time_end;
	Saved<double> m_coefficient;
};

} // namespace game
