/*
 * Checks Date and TimeSpan: tick arithmetic, the binary form, and the reading and writing of text
 * with and without a pattern. Values are often sent out and back, so a writer and its parser have
 * to agree. The zone cases change TZ for the whole process through set_time_zone, and the zone set
 * last stays in force for the cases that run afterwards.
 */
#include "engine/values/date.h"

#include <cstdlib>
#include <ctime>
#include <doctest/doctest.h>

using namespace engine;

// The zone applies to the whole process; tzset makes the C library take over the changed TZ.
static void set_time_zone(const char* name)
{
	setenv("TZ", name, 1);
	tzset();
}

TEST_CASE("Calendar dates convert to ticks and back, leap years included")
{
	CHECK(Date(1970, 1, 1).ticks() == UNIX_EPOCH_TICKS);
	CHECK(Date(Date::MAX_TICKS).text("yyyy/M/d HH:mm:ss.fff") == "9999/12/31 23:59:59.999");
	CHECK(Date(2024, 2, 29).day_of_week() == 4);
	CHECK_THROWS(Date(2023, 2, 29));
	// The range crosses the end of February in 2000 and 2004; 2000 is a leap year only because it
	// is divisible by 400.
	for (Date day(1999, 12, 30); day < Date(2005, 1, 3); day = day.add_days(1))
		REQUIRE(Date(day.year(), day.month(), day.day()) == day);
	// The two ends differ: going past the top stops at the last tick, while going below 1 January
	// of year 1 gives a none date.
	CHECK(Date(9999, 12, 31).add_days(1e9).ticks() == Date::MAX_TICKS);
	CHECK(Date(1, 1, 2).add_days(-3).is_none());
}

TEST_CASE("Dates are unchanged after conversion to binary and back, in every time zone")
{
	// In these POSIX rules the sign is the reverse of the usual one: "<+14>-14" is 14 hours ahead
	// of UTC.
	for (const char* zone : {"UTC0", "CET-1CEST,M3.5.0,M10.5.0/3", "EST5EDT,M3.2.0,M11.1.0", "<+14>-14"}) {
		set_time_zone(zone);
		// 3:30 on 31 March 2024 lies just after the spring jump in central Europe. The last two
		// dates would leave the range of Date if they were shifted to UTC, the first in the +14
		// zone and the second in the American one.
		for (const Date day : {Date(2024, 7, 1, 12), Date(2024, 1, 1), Date(2024, 3, 31, 3, 30),
		                       Date(1, 1, 1, 3), Date(9999, 12, 31, 23)})
			for (const auto kind : {Date::Unspecified, Date::Utc, Date::Local}) {
				const auto back = Date::from_binary(day.with_kind(kind).to_binary());
				REQUIRE(back);
				CHECK_MESSAGE(back->text() == day.text(), zone);
				CHECK(back->kind() == kind);
			}
	}
	set_time_zone("CET-1CEST,M3.5.0,M10.5.0/3");
	CHECK(Date(2024, 7, 1, 12, 0, 0, Date::Utc).to_local().hour() == 14);
	// Clocks go back at 3:00 that day, so 1:59 is still summer time, two hours ahead of UTC.
	CHECK(Date(2024, 10, 27, 1, 59, 0, Date::Local).to_utc() == Date(2024, 10, 26, 23, 59));
	// The kind is kept above the ticks; UTC sets bit 62.
	CHECK(Date(2024, 7, 1, 0, 0, 0, Date::Utc).to_binary() == Date(2024, 7, 1).ticks() + (int64_t(1) << 62));
	CHECK_FALSE(Date::from_binary(Date::MAX_TICKS + 1));
}

TEST_CASE("Dates are parsed in the common formats, and malformed ones are refused")
{
	const Date expected(2024, 11, 5, 14, 3, 9);
	// An offset is taken off the time: 16:33:09 at +02:30 is 14:03:09.
	for (const char* text :
	     {"2024-11-05T14:03:09Z", "2024-11-05 14:03:09", "11/5/2024 2:03:09 PM",
	      "2024-11-05T16:33:09.000+02:30", "Tue, 05 Nov 2024 14:03:09 GMT", "November 5, 2024 14:03:09"}) {
		const auto date = Date::parse(text);
		REQUIRE_MESSAGE(date, text);
		CHECK_MESSAGE(*date == expected, text);
	}
	for (const char* text : {"", "12", "1.5", "12:30", "2024-13-01", "2024-11-05 25:00", "5 Nov", "1/2/3",
	                         "2024-11-05 x", "99999-1-1"})
		CHECK_MESSAGE(!Date::parse(text), text);
	CHECK(Date::parse("2024-11-05 14:3:09", "yyyy-MM-dd HH:m:ss") == expected);
	// Fields that the pattern lacks start at 1 January of year 1, midnight.
	CHECK(Date::parse("05.250", "ss.fff") == Date(1, 1, 1, 0, 0, 5).add_seconds(0.25));
	// Pattern and text must both be used up: here the seconds are missing, and below a space is
	// left over.
	CHECK_FALSE(Date::parse("2024-11-05 14:03", "yyyy-MM-dd HH:mm:ss"));
	CHECK_FALSE(Date::parse("2024-11-05 ", "yyyy-MM-dd"));
}

TEST_CASE("Time spans are written and parsed")
{
	// Spans are 64-bit counts of 100 ns, and seconds beyond that are clamped to its ends. 93784.5
	// is one day (86400) plus 7384.5 seconds, which is 2:03:04.5.
	const std::pair<double, const char*> spans[] = {
	    {1e30, "10675199.02:48:05.4775807"}, {-1e30, "-10675199.02:48:05.4775808"}, {300, "00:05:00"},
	    {93784.5, "1.02:03:04.5000000"},     {-1.25, "-00:00:01.2500000"},          {0, "00:00:00"}};
	for (const auto& [seconds, text] : spans) {
		CHECK(TimeSpan::from_seconds(seconds).text() == text);
		CHECK(TimeSpan::parse(text) == TimeSpan::from_seconds(seconds));
	}
	// The first text is one tick above the largest span. Hours above 23 need a day part.
	for (const char* text : {"10675199.02:48:05.4775808", "", "1:2:3:4", "00:60:00", "x", "25:00:00"})
		CHECK_MESSAGE(!TimeSpan::parse(text), text);
}

TEST_CASE("Date patterns support 12-hour clocks, two-digit years and quoted text")
{
	// Hour 0 is written as 12 AM and 21 as 9 PM. The backslash makes the second h plain text.
	const struct {
		Date date;
		const char* pattern;
		const char* text;
	} cases[] = {
	    {Date(2024, 3, 9, 0, 5, 7), "MM/dd/yy hh:mm:ss tt", "03/09/24 12:05:07 AM"},
	    {Date(1999, 3, 9, 12, 5), "M/d/yy h:mm t", "3/9/99 12:05 P"},
	    {Date(2024, 3, 9, 21), "yyyy-MM-dd 'at the' h\\h tt", "2024-03-09 at the 9h PM"},
	};
	for (const auto& c : cases) {
		CHECK(c.date.text(c.pattern) == c.text);
		CHECK(Date::parse(c.text, c.pattern) == c.date);
	}
	CHECK_FALSE(Date::parse("13 PM", "hh tt"));
}
