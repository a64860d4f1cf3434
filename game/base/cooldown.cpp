#include "game/base/cooldown.h"

#include "framework/runtime/numbers/random_helper.h"
#include "game/base/game_clock.h"

#include <algorithm>

namespace game {

double CooldownBase::SecondsRemaining() const
{
	const double end = TimeReset();
	return end <= 0 ? 0 : std::max(0.0, end - s_game_clock.current_time);
}

void CooldownBase::start(double duration)
{
	if (IsActive()) return;
	Duration = duration;
	set_TimeReset(s_game_clock.current_time + duration);
}

void CooldownBase::restart()
{
	if (Duration > 0) set_TimeReset(s_game_clock.current_time + Duration);
}

void CooldownBase::add(double seconds)
{
	if (IsActive()) set_TimeReset(TimeReset() + seconds);
}

void CooldownRandom::start()
{
	set_TimeReset(s_game_clock.current_time + double(hadrix::RandomHelper::random(RangeMin, RangeMax)));
}

} // namespace game
