#include "game/base/saved_time.h"

#include <algorithm>

namespace game {

// Smaller differences come from rounding and are not worth a change of the save.
static constexpr double TOLERANCE = 1; // seconds

double in_past(double) { return std::min(0.0, s_game_clock.last_logout - s_game_clock.current_time); }

double by_next_reset(double ahead)
{
	return std::min(ahead, s_game_clock.midnight - s_game_clock.current_time);
}

double unlimited(double ahead) { return ahead; }

TimeRule within(double longest)
{
	return [longest](double ahead) { return std::min(ahead, longest); };
}

TimeRule within(std::function<double()> get_longest)
{
	return [get_longest = std::move(get_longest)](double ahead) { return std::min(ahead, get_longest()); };
}

static double seconds_between(double earlier, double later) { return later - earlier; }
static double seconds_between(engine::Date earlier, engine::Date later)
{
	return (later - earlier).total_seconds();
}

template<> double SavedTime::later(double time, double seconds) { return time + seconds; }
template<> engine::Date SavedDate::later(engine::Date time, double seconds)
{
	return time.add_seconds(seconds);
}

template<> void SavedTime::move(double seconds) const
{
	SaveSystem::set_double(key(), later(Base::get(), seconds));
}
template<> void SavedDate::move(double seconds) const
{
	SaveSystem::set_date(key(), later(Base::get(), seconds));
}

template<class T> T SavedMoment<T>::get_corrected(T time) const
{
	const bool is_clock_running = s_game_clock.current_time != 0; // not while the save is being loaded
	if (s_game_clock.is_cheat_session || !is_clock_running) return time;
	if (m_start) {
		m_start->get(); // moves this time too if it corrects itself
		return Base::get();
	}
	const double ahead = seconds_between(now(), time);
	const double excess = ahead - m_rule(ahead);
	if (excess < TOLERANCE) return time;
	if (m_end && m_end->Base::get() >= time) m_end->move(-excess);
	move(-excess);
	return Base::get();
}
template double SavedTime::get_corrected(double time) const;
template engine::Date SavedDate::get_corrected(engine::Date time) const;

} // namespace game
