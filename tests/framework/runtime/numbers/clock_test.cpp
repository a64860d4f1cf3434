// The framework's clock, and dates as they are stored and shown.
#include "engine/core/event.h"
#include "engine/core/log.h"
#include "engine/system/preferences.h"
#include "framework/runtime/collections/history_buffer.h"
#include "framework/runtime/numbers/date_time_utilities.h"
#include "framework/runtime/numbers/qv_date_time.h"
#include "framework/runtime/numbers/time_saver.h"
#include "tests/engine/system/scratch.h"

#include <doctest/doctest.h>

using namespace hadrix;
using engine::Date;
using engine::Preferences;
using engine::TimeSpan;

static int s_errors = 0;
static void count_error(const std::string&, const std::string&, engine::LogKind kind)
{
	s_errors += kind == engine::LogKind::Error;
}

TEST_CASE("The framework's clock keeps the offset from the device's clock that testers set")
{
	const Date device(2024, 6, 15, 13, 45, 30, Date::Utc);
	Date::set_utc_now(device);
	CHECK(QVDateTime::UtcNow() == device);
	QVDateTime::set_startup_date(TimeSpan::from_days(2));
	CHECK(QVDateTime::UtcNow() == device.add_days(2));
	CHECK(QVDateTime::Now() == device.to_local().add_days(2));
	CHECK(QVDateTime::Today() == device.to_local().add_days(2).midnight());
	CHECK(QVDateTime::OverrideStartDateUTC == QVDateTime::ActualStartDateUTC().add_days(2));
	CHECK(DateTimeUtilities::get_epoch_utc_timestamp() == "1718459130");
	QVDateTime::clear_startup_date();
	CHECK(QVDateTime::UtcNow() == device);
	CHECK(QVDateTime::OverrideStartDate.is_none());

	CHECK_FALSE(QVDateTime::NetworkTimeNow());
	QVDateTime::set_network_startup_date(TimeSpan::from_days(-1));
	CHECK(QVDateTime::NetworkTimeNow() == device.add_days(-1));
}

TEST_CASE("Stored dates and time spans are loaded again, and damaged ones give the default")
{
	const DataFolder scratch;
	const Date utc(2024, 6, 15, 13, 45, 30, Date::Utc), fallback(2000, 1, 1);
	for (const Date date : {utc, utc.to_local(), utc.with_kind(Date::Unspecified)}) {
		TimeSaver::save_date("date", date);
		CHECK(TimeSaver::load_date("date", {}) == date);
		CHECK(TimeSaver::load_date("date", {}).kind() == date.kind());
	}
	TimeSaver::save_time_span("span", TimeSpan::from_seconds(93784.5));
	CHECK(Preferences::get_string("span") == "1.02:03:04.5000000");
	CHECK(TimeSaver::load_time_span("span", {}) == TimeSpan::from_seconds(93784.5));

	engine::on_log_event().add<&count_error>();
	const std::pair<const char*, int> damaged[] = {{"", 0}, {"12x", 0}, {"4611686018427387903", 1}};
	for (const auto& [text, errors] : damaged) {
		CAPTURE(text);
		Preferences::set_string("date", text);
		CHECK(TimeSaver::load_date("date", fallback) == fallback);
		CHECK(TimeSaver::load_time_span("date", TimeSpan{7}) == TimeSpan{7});
		s_errors = 0;
		CHECK(DateTimeUtilities::binary_string_to_datetime(text, fallback) == fallback);
		CHECK(s_errors == errors);
	}
	CHECK(DateTimeUtilities::get_date("6/15/2024") == Date(2024, 6, 15));
	CHECK(DateTimeUtilities::get_date("soon").is_none());
}

TEST_CASE("Time spans are written as a clock or in words, and dates are trimmed and compared by day")
{
	const struct {
		double seconds;
		const char *clock, *words;
	} cases[] = {
	    {0, "00:00:00", "0 seconds"},    {1.9, "00:00:01", "1 second"},    {60, "00:01:00", "60 seconds"},
	    {61, "00:01:01", "1 minute"},    {3600, "01:00:00", "60 minutes"}, {7300, "02:01:40", "2 hours"},
	    {86400, "24:00:00", "24 hours"}, {90000, "25:00:00", "1 day"},     {93784, "26:03:04", "1 day"},
	    {360000, "100:00:00", "4 days"},
	};
	for (const auto& c : cases) {
		CHECK(DateTimeUtilities::get_formatted_time_span(TimeSpan::from_seconds(c.seconds), false) ==
		      c.clock);
		CHECK(DateTimeUtilities::get_formatted_time_span(float(c.seconds), true) == c.words);
	}
	CHECK(DateTimeUtilities::get_formatted_time_span(-5.f, false) == "00:00:00");
	CHECK(DateTimeUtilities::get_formatted_time_remaining(Date(2024, 1, 2), Date(2024, 1, 1), true) ==
	      "0 seconds");

	const Date date(2024, 6, 15, 13, 45, 30);
	CHECK(DateTimeUtilities::trim_to_hours(date) == Date(2024, 6, 15, 13));
	CHECK(DateTimeUtilities::trim_to_months(date) == Date(2024, 6, 1));
	const Date days[] = {date, date, date.add_days(1)}, back[] = {date, Date(date.ticks() - 1)};
	CHECK(DateTimeUtilities::is_consecutive(days));
	CHECK_FALSE(DateTimeUtilities::is_consecutive(back));
}

TEST_CASE("A history buffer stores its newest entries")
{
	const DataFolder scratch;
	Preferences::set_string("old", "a|b|c|d");
	HistoryBuffer old(3, "old", '|');
	CHECK(old.ToArray() == std::vector<std::string>{"b", "c", "d"});
	old.Add("e");
	CHECK(Preferences::get_string("old") == "c|d|e");
	HistoryBuffer fresh(3, "new", '|');
	fresh.Add("x");
	CHECK(Preferences::get_string("new") == "|x");
}
