// A time on the game clock before which something may not happen again. The remaining time is computed on
// demand.
#pragma once

#include "game/base/saved_time.h"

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
	Cooldown(std::string save_key, TimeRule rule) : m_time_reset(std::move(save_key), std::move(rule)) {}
	double TimeReset() const override { return m_time_reset; }
	void set_TimeReset(double time) override { m_time_reset = time; }

private:
	SavedTime m_time_reset;
};

class CooldownRandom : public Cooldown {
public:
	CooldownRandom(std::string save_key, float range_min, float range_max)
	    : Cooldown(std::move(save_key), within(double(range_max))), RangeMin(range_min), RangeMax(range_max)
	{}
	// For a range that is set before each start.
	CooldownRandom(std::string save_key, TimeRule rule) : Cooldown(std::move(save_key), std::move(rule)) {}
	using Cooldown::start;
	void start(); // restarts with a random duration, even while active

	float RangeMin = 0; // seconds
	float RangeMax = 0; // seconds
};

class CooldownVolatile : public CooldownBase { // not saved
public:
	double TimeReset() const override { return m_time_reset; }
	void set_TimeReset(double time) override { m_time_reset = time; }

private:
	double m_time_reset = 0;
};

} // namespace game
