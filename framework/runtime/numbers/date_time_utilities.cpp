/*
 * Turns dates and time spans into text and back, and cuts dates down to coarser units. The
 * remaining-time and float overloads raise negative input to zero and then hand over to the
 * TimeSpan overload, which does the formatting. Text that can't be read as a date yields a default
 * date.
 */
#include "framework/runtime/numbers/date_time_utilities.h"

#include "engine/core/log.h"
#include "engine/system/languages.h"
#include "engine/values/format.h"
#include "engine/values/number_text.h"

#include <algorithm>
#include <cmath>

namespace hadrix {

using engine::Date;
using engine::TimeSpan;

Date DateTimeUtilities::get_date(std::string_view date_string)
{
	// Empty text gives the default date without a log entry; only non-empty text that fails to
	// parse is reported.
	if (date_string.empty()) return DEFAULT_DATE;
	const std::optional<Date> date = Date::parse(date_string);
	if (!date) engine::log_error("DateTimeUtilities: get_date: no date: " + std::string(date_string));
	return date.value_or(DEFAULT_DATE);
}

std::string DateTimeUtilities::get_epoch_utc_timestamp()
{
	// The division drops the fraction, so 1.9 seconds after the epoch gives "1".
	return std::to_string(get_timespan_since_epoch().ticks / TimeSpan::PER_SECOND);
}

std::string DateTimeUtilities::get_formatted_time_remaining(Date start_date, Date end_date, bool verbose)
{
	return get_formatted_time_span(std::max(end_date - start_date, TimeSpan{}), verbose);
}

std::string DateTimeUtilities::get_formatted_time_span(float seconds, bool verbose)
{
	return get_formatted_time_span(TimeSpan::from_seconds(std::max(0.f, seconds)), verbose);
}

std::string DateTimeUtilities::get_formatted_time_span(TimeSpan time_span, bool verbose)
{
	// Counts the hours of the whole span, days included: 1 day and 2 hours gives 26.
	const double hours = std::floor(time_span.total_hours());
	if (!verbose)
		return engine::format("{0:00}:{1:00}:{2:00}", hours, time_span.minutes(), time_span.seconds());

	const auto text = [](double count, const char* unit) {
		return engine::format("{0} {1}{2}", count, unit, count == 1 ? "" : "s");
	};
	// The comparisons are strict, so exactly 60 minutes reads "60 minutes", while 90 minutes reads
	// "1 hour".
	if (time_span.total_hours() > 24) return text(double(time_span.days()), "day");
	if (time_span.total_minutes() > 60) return text(hours, "hour");
	if (time_span.total_seconds() > 60) return text(std::floor(time_span.total_minutes()), "minute");
	return text(std::floor(time_span.total_seconds()), "second");
}

std::string DateTimeUtilities::to_short_long_string(Date date)
{
	return engine::player_date(date, engine::DateLength::Short) + " " +
	       engine::player_time(date, engine::DateLength::Long);
}

Date DateTimeUtilities::binary_string_to_datetime(std::string_view binary_date_string, Date default_date)
{
	// Text that is no integer gives the default silently; an integer outside the range of dates is
	// logged first.
	const std::optional<int64_t> binary = engine::parse_int64(binary_date_string);
	if (!binary) return default_date;
	const std::optional<Date> date = Date::from_binary(*binary);
	if (!date)
		engine::log_error("DateTimeUtilities: binary_string_to_datetime: error parsing DateTime from " +
		                  std::string(binary_date_string) + "Exception: out of range");
	return date.value_or(default_date);
}

bool DateTimeUtilities::is_consecutive(std::span<const Date> dates) { return std::ranges::is_sorted(dates); }

// Subtracts the remainder of the ticks: with a unit of 60 seconds, 10:15:42 loses 42 seconds and
// becomes 10:15:00.
static Date trim(Date date, int64_t unit) { return Date(date.ticks() - date.ticks() % unit); }

Date DateTimeUtilities::trim_to_seconds(Date date) { return trim(date, TimeSpan::PER_SECOND); }
Date DateTimeUtilities::trim_to_minutes(Date date) { return trim(date, 60 * TimeSpan::PER_SECOND); }
Date DateTimeUtilities::trim_to_hours(Date date) { return trim(date, 3600 * TimeSpan::PER_SECOND); }
Date DateTimeUtilities::trim_to_days(Date date) { return trim(date, TimeSpan::PER_DAY); }
// Months and years vary in length, so no fixed unit fits trim(); the date is rebuilt from its
// calendar fields.
Date DateTimeUtilities::trim_to_months(Date date) { return Date(date.year(), date.month(), 1); }
Date DateTimeUtilities::trim_to_years(Date date) { return Date(date.year(), 1, 1); }

} // namespace hadrix
