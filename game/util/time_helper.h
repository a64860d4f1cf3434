// Lengths of time in seconds, and dates out of remote variables.
#pragma once

#include "framework/runtime/numbers/date_time_utilities.h"

namespace game {

// Extends the framework's date utilities with the game's own constants.
class TimeHelper : public hadrix::DateTimeUtilities {
public:
	static constexpr double MILLISECOND = 0.01; // actually 10 ms; existing waits are tuned to this value
	static constexpr double SECONDS_IN_MINUTES_01 = 60;
	static constexpr double SECONDS_IN_MINUTES_05 = 300;
	static constexpr double SECONDS_IN_HOURS_01 = 3600;
	static constexpr double SECONDS_IN_DAYS_01 = 86400;
	static constexpr double SECONDS_IN_DAYS_07 = 604800;
	static constexpr engine::TimeSpan DEFAULT_TIME_SPAN{};

	// Returns true if an event's dates are in order. Only the concluding stage must have a nonzero length.
	static bool is_consecutive(engine::Date preview, engine::Date active, engine::Date concluding,
	                           engine::Date end)
	{
		return preview <= active && active <= concluding && concluding < end;
	}
};

} // namespace game
