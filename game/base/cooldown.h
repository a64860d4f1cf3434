// A time on the game clock before which something may not happen again. Nothing ticks: what is left is
// computed when asked.
#pragma once

#include "game/save/saved.h"

namespace game {

class CooldownBase {
public:
	virtual ~CooldownBase() = default;
	virtual double TimeReset() const = 0; // when it ends; 0 or less: never started, or cleared
	virtual void set_TimeReset(double time) = 0;

	double SecondsRemaining() const;
	bool IsActive() const { return SecondsRemaining() > 0; }
	void start(double duration); // nothing while it is active
	void restart();              // with the duration of the last start in this process, active or not
	void add(double seconds);    // only while it is active
	void clear() { set_TimeReset(0); }

	double Duration = 0;
};

class Cooldown : public CooldownBase {
public:
	explicit Cooldown(std::string save_key) : m_time_reset(std::move(save_key)) {}
	double TimeReset() const override { return m_time_reset; }
	void set_TimeReset(double time) override { m_time_reset = time; }

private:
	Saved<double> m_time_reset;
};

class CooldownRandom : public Cooldown {
public:
	CooldownRandom(std::string save_key, float range_min, float range_max)
	    : Cooldown(std::move(save_key)), RangeMin(range_min), RangeMax(range_max)
	{}
	using Cooldown::start;
	void start(); // anew, also while it is active

	float RangeMin, RangeMax; // seconds
};

class CooldownVolatile : public CooldownBase { // not saved
public:
	double TimeReset() const override { return m_time_reset; }
	void set_TimeReset(double time) override { m_time_reset = time; }

private:
	double m_time_reset = 0;
};

} // namespace game
