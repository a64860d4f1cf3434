/*
 * Pulls a saved time back when it lies further ahead of the game clock than its longest wait; a
 * time exactly at the limit stays.
 */
#include "game/base/saved_times.h"

#include "game/base/cooldown.h"
#include "game/base/game_clock.h"
#include "game/util/time_helper.h"

namespace game {

static bool is_too_far_ahead(double time, double longest)
{
	return time - s_game_clock.current_time > longest && !s_game_clock.is_time_cheater;
}

void correct_daily_reset(Saved<double>& time)
{
	if (is_too_far_ahead(time, TimeHelper::SECONDS_IN_DAYS_01)) time = s_game_clock.midnight;
}

// With the clock at 100 and a limit of 50, a saved 400 becomes 150.
void limit_wait(Saved<double>& time, double longest)
{
	if (is_too_far_ahead(time, longest)) time = s_game_clock.current_time + longest;
}

void limit_wait(CooldownBase& cooldown, double longest)
{
	if (is_too_far_ahead(cooldown.TimeReset(), longest))
		cooldown.set_TimeReset(s_game_clock.current_time + longest);
}

} // namespace game
