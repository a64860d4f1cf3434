#include "game/base/cooldown.h"

#include "framework/runtime/numbers/random_helper.h"
#include "game/app/main.h"

#include <algorithm>

namespace game {

double CooldownBase::SecondsRemaining() const
{
	const double end = TimeReset();
	return end <= 0 ? 0 : std::max(0.0, end - Main::CurrentTime());
}

void CooldownBase::start(double duration)
{
	if (IsActive()) return;
	Duration = duration;
	set_TimeReset(Main::CurrentTime() + duration);
}

void CooldownBase::restart()
{
	if (Duration > 0) set_TimeReset(Main::CurrentTime() + Duration);
}

void CooldownBase::add(double seconds)
{
	if (IsActive()) set_TimeReset(TimeReset() + seconds);
}

void CooldownRandom::start()
{
	set_TimeReset(Main::CurrentTime() + double(hadrix::RandomHelper::random(RangeMin, RangeMax)));
}

} // namespace game
