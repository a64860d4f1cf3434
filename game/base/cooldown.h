// A time on the game clock before which something may not happen again. The remaining time is computed on
// demand.
#pragma once

#include "game/save/saved.h"

namespace game {

class CooldownBase {
public:
	virtual ~CooldownBase() = default;
	virtual double TimeReset() const = 0; // end time in seconds; 0 or less if never started or cleared
	virtual void set_TimeReset(double time) = 0;

	double SecondsRemaining() const;
	bool IsActive() const { return SecondsRemaining() > 0; }
	void start(double duration); // seconds; ignored while active
	void restart();              // reuses Duration, even while active
	void add(double seconds);    // ignored unless active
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
	void start(); // restarts with a random duration, even while active

	float RangeMin; // seconds
	float RangeMax; // seconds
};

class CooldownVolatile : public CooldownBase { // not saved
public:
	double TimeReset() const override { return m_time_reset; }
	void set_TimeReset(double time) override { m_time_reset = time; }

private:
	double m_time_reset = 0;
};

} // namespace game
