// Lengths of time in seconds, and dates out of remote variables.
#pragma once

#include "framework/runtime/numbers/date_time_utilities.h"

namespace game {

// The framework's lengths and dates, and those that the game names besides.
class TimeHelper : public hadrix::DateTimeUtilities {
public:
	static constexpr double MILLISECOND = 0.01; // ten of them; waits are tuned to it
	static constexpr double SECONDS_IN_MINUTES_01 = 60;
	static constexpr double SECONDS_IN_MINUTES_05 = 300;
	static constexpr double SECONDS_IN_HOURS_01 = 3600;
	static constexpr double SECONDS_IN_DAYS_01 = 86400;
	static constexpr double SECONDS_IN_DAYS_07 = 604800;
	static constexpr engine::TimeSpan DEFAULT_TIME_SPAN{};

	// Whether the stages of an event follow each other. Only the last one must last.
	static bool is_consecutive(engine::Date preview, engine::Date active, engine::Date concluding,
	                           engine::Date end)
	{
		return preview <= active && active <= concluding && concluding < end;
	}
};

} // namespace game
