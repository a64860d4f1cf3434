// A saved time of the game clock, which may have been saved while the device's clock was ahead. Once that
// clock has been put right, such a time would hold back what waits for it for as long as the clock was ahead.
// So each declaration says how far ahead of the game clock its time may lie, and a read corrects what lies
// further.
//	SavedTime s_time_paused{"BoardManager::TimePaused", in_past};
//	SavedTime s_time_reset{"EggManager::TimeVideoReset", by_next_reset};
//	SavedTime s_end_time{"ProductCoupon::TimeEnd", within(DURATION)};
//	SavedTime m_time_hatch{this, "TimeHatch", within([this] { return SecondsIncubateDuration(); })};
//	SavedTime s_time_end{"ProductManager::PackTimeEnd", s_time_start}; // moves with its start
//	SavedTime s_vip_end{"VIPManager::TimeEnd", unlimited};
// A session in which a time cheat is counted corrects nothing: its clock follows the device backwards, and
// what was saved before stays out of reach until the device has caught up.
#pragma once

#include "game/base/game_clock.h"
#include "game/save/saved.h"

#include <functional>

namespace game {

// Takes how many seconds ahead of the game clock a saved time lies, and returns how many of them are right.
using TimeRule = std::function<double(double /*seconds ahead*/)>;

double in_past(double ahead);       // becomes the last logout, so that the absence since then counts
double by_next_reset(double ahead); // at most the next daily reset
double unlimited(double ahead);
TimeRule within(double longest); // seconds
TimeRule within(std::function<double()> get_longest);
template<class RemoteVariable> requires requires(RemoteVariable variable) { variable.Value(); }
TimeRule within(RemoteVariable longest)
{
	return within([longest] { return double(longest.Value()); });
}

template<class T> class SavedMoment : private Saved<T> {
	using Base = Saved<T>;

public:
	SavedMoment(std::string key, TimeRule rule) : Base(std::move(key), {}, BOUNDS), m_rule(std::move(rule)) {}
	SavedMoment(const SaveObjectBase* owner, std::string name, TimeRule rule)
	    : Base(owner, std::move(name), {}, BOUNDS), m_rule(std::move(rule))
	{}
	// The end of what began at `start`, which must live as long as this.
	SavedMoment(std::string key, SavedMoment& start) : Base(std::move(key), {}, BOUNDS), m_start(&start)
	{
		start.m_end = this;
	}
	SavedMoment(const SaveObjectBase* owner, std::string name, SavedMoment& start)
	    : Base(owner, std::move(name), {}, BOUNDS), m_start(&start)
	{
		start.m_end = this;
	}

	T get() const
	{
		const T time = Base::get();
		return time > now() ? get_corrected(time) : time;
	}
	operator T() const { return get(); }
	SavedMoment& operator=(const T& time)
	{
		Base::operator=(time);
		return *this;
	}
	SavedMoment& operator=(const SavedMoment& o) { return *this = o.get(); } // copies the time, not the rule
	SavedMoment& operator+=(double seconds) { return *this = later(get(), seconds); }
	using Base::is_stored;
	using Base::key;
	using Base::remove;
	using Base::set_key;

private:
	static constexpr SavedBounds<T> BOUNDS = [] { // of a damaged save: about 300 years before and after 2018
		if constexpr (std::is_same_v<T, double>)
			return SavedBounds<T>{-1e10, 1e10};
		else
			return SavedBounds<T>{};
	}();
	static T now()
	{
		if constexpr (std::is_same_v<T, double>)
			return s_game_clock.current_time;
		else
			return s_game_clock.date;
	}
	static T later(T time, double seconds);
	T get_corrected(T time) const;
	void move(double seconds) const; // changes the stored time

	TimeRule m_rule; // empty for an end
	const SavedMoment* m_start = nullptr;
	const SavedMoment* m_end = nullptr;
};

using SavedTime = SavedMoment<double>; // seconds since the start of 2018
using SavedDate = SavedMoment<engine::Date>;

} // namespace game
