// Lengths of time in seconds, and dates out of remote variables.
#pragma once

#include "engine/core/date.h"

namespace game {

class TimeHelper {
public:
	static constexpr double MILLISECOND = 0.01; // ten of them; waits are tuned to it
	static constexpr double DECISECOND = 0.1;
	static constexpr double SECONDS_IN_MINUTES_01 = 60;
	static constexpr double SECONDS_IN_MINUTES_05 = 300;
	static constexpr double SECONDS_IN_MINUTES_15 = 900;
	static constexpr double SECONDS_IN_MINUTES_30 = 1800;
	static constexpr double SECONDS_IN_HOURS_01 = 3600;
	static constexpr double SECONDS_IN_HOURS_02 = 7200;
	static constexpr double SECONDS_IN_HOURS_04 = 14400;
	static constexpr double SECONDS_IN_DAYS_01 = 86400;
	static constexpr double SECONDS_IN_DAYS_07 = 604800;
	static constexpr double SECONDS_IN_WEEK = 604800;
	static constexpr double SECONDS_IN_MONTH = 2592000; // 30 days
	static constexpr double SECONDS_IN_YEAR = 31536000; // 365 days
	static constexpr double HOURS_IN_DAY = 24;
	static constexpr engine::Date DEFAULT_DATE{};
	static constexpr engine::TimeSpan DEFAULT_TIME_SPAN{};

	static engine::Date get_date(std::string_view text); // read as English; what is no date is reported

	// Whether the stages of an event follow each other. Only the last one must last.
	static bool is_consecutive(engine::Date preview, engine::Date active, engine::Date concluding,
	                           engine::Date end)
	{
		return preview <= active && active <= concluding && concluding < end;
	}
};

} // namespace game
