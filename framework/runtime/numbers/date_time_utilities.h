// Date constants and the forms in which the framework stores, sends and shows dates.
#pragma once

#include "engine/values/date.h"

#include <span>
#include <string>
#include <string_view>

namespace hadrix {

class DateTimeUtilities {
public:
	using Date = engine::Date;
	using TimeSpan = engine::TimeSpan;

	static constexpr double DECISECOND = 0.1;
	static constexpr double HOURS_IN_DAY = 24;
	static constexpr double SECONDS_IN_MINUTE = 60;
	static constexpr double SECONDS_IN_MINUTES_15 = 900;
	static constexpr double SECONDS_IN_MINUTES_30 = 1800;
	static constexpr double SECONDS_IN_HOUR = 3600;
	static constexpr double SECONDS_IN_HOURS_02 = 7200;
	static constexpr double SECONDS_IN_HOURS_04 = 14400;
	static constexpr double SECONDS_IN_DAY = 86400;
	static constexpr double SECONDS_IN_WEEK = 604800;
	static constexpr double SECONDS_IN_MONTH = 2592000; // 30 days
	static constexpr double SECONDS_IN_YEAR = 31536000; // 365 days
	static constexpr const char* DATE_TIME_FORMAT = "yyyy-MM-dd HH:mm:ss";
	static constexpr Date DEFAULT_DATE{};
	static constexpr Date UNIX_EPOCH{engine::UNIX_EPOCH_TICKS, Date::Utc};

	// Parses a date in English format. Invalid input is reported.
	static Date get_date(std::string_view date_string);

	// These use the device clock and ignore QVDateTime's overrides.
	static TimeSpan get_timespan_since_epoch() { return Date::utc_now() - UNIX_EPOCH; }
	static int64_t get_milliseconds_since_epoch() { return get_timespan_since_epoch().ticks / 10'000; }
	static double get_epoch_utc_timestamp_double() { return get_timespan_since_epoch().total_seconds(); }
	static std::string get_epoch_utc_timestamp(); // whole seconds
	static double get_timestamp_from_epoch_double(Date date)
	{
		return (date.to_utc() - UNIX_EPOCH).total_seconds();
	}

	// Formats a span as "26:03:04", or as its largest unit only: "1 day".
	static std::string get_formatted_time_remaining(Date start_date, Date end_date, bool verbose);
	static std::string get_formatted_time_span(TimeSpan time_span, bool verbose);
	static std::string get_formatted_time_span(float seconds, bool verbose);
	static std::string to_short_long_string(Date date); // in the player's language

	// Converts dates to and from the form in which they are saved.
	static std::string datetime_to_binary_string(Date date) { return std::to_string(date.to_binary()); }
	static Date binary_string_to_datetime(std::string_view binary_date_string, Date default_date);

	static bool is_consecutive(std::span<const Date> dates); // true if ascending; equal dates are allowed
	static Date trim_to_seconds(Date date);
	static Date trim_to_minutes(Date date);
	static Date trim_to_hours(Date date);
	static Date trim_to_days(Date date);
	static Date trim_to_months(Date date);
	static Date trim_to_years(Date date);
};

} // namespace hadrix
