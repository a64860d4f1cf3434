/*
 * Checks notifications from their JSON text to a finished schedule. The first test writes data as
 * JSON and reads received JSON back, the second turns a small subclass of the base class into data
 * with its delay added, and the third passes lists of such data to the scheduler. The scheduler
 * works from shared state, namely the clock, the settings instance and the stored count of fired
 * notifications, so the test sets these before it calls schedule().
 */
#include "framework/device/notifications/local_notification_base.h"
#include "framework/device/notifications/local_notification_scheduler.h"
#include "framework/device/notifications/local_notifications_settings.h"
#include "framework/runtime/text/mini_json_extensions.h"
#include "tests/support/game_run.h"

#include <doctest/doctest.h>

using namespace hadrix;
using engine::Date;
using Data = LocalNotificationData;
using Scheduler = LocalNotificationScheduler;

static Date at(int day, int hour, int minute = 0, int second = 0)
{
	return Date(2027, 3, day, hour, minute, second);
}

TEST_CASE("notifications: a notification is written and read in the plugin's JSON format")
{
	const Data data{.Identifier = "Egg",
	                .AlertBodyText = "100% ready",
	                .AlertTitleText = "Title",
	                .TickerText = "Tick",
	                .IconName = "icon",
	                .ChannelId = "id",
	                .ChannelTitle = "Channel",
	                .FireTime = at(5, 7, 5, 9)};
	// Hour and second are padded to two digits but the minute is not, so 7:05:09 is written as
	// 07:5:09.
	CHECK(
	    data.get_data_json() ==
	    R"({"fire_date":"2027-03-05 07:5:09", "custom_data":{}, "identifier_name":"Egg", "ticker_text":"Tick", )"
	    R"("alert_title":"Title", "alert_body":"100% ready", "icon_name":"icon", "channel_id":"id", )"
	    R"("channel_title":"Channel"})");

	// Both minute forms are read, but was_pressed counts only as the text "true", not as a JSON
	// boolean. An unreadable date gives the default Date. An identifier that is not text leaves
	// the other fields at their defaults too, although their own values are well formed.
	const struct {
		const char* json;
		Date fire_time;
		bool was_pressed;
	} cases[] = {
	    {R"({"identifier_name":"A","fire_date":"2027-03-05 07:5:09","was_pressed":"true"})", at(5, 7, 5, 9),
	     true},
	    {R"({"identifier_name":"A","fire_date":"2027-03-05 07:05:09","was_pressed":true})", at(5, 7, 5, 9),
	     false},
	    {R"({"identifier_name":"A","fire_date":"soon","custom_data":[1]})", {}, false},
	    {R"({"identifier_name":7,"fire_date":"2027-03-05 07:5:09","was_pressed":"true"})", {}, false}};
	for (const auto& row : cases) {
		CAPTURE(row.json);
		const Data read = Data::from_received(*MiniJsonExtensions::dictionary_from_json(row.json));
		CHECK(read.FireTime == row.fire_time);
		CHECK(read.WasPressed == row.was_pressed);
		CHECK(read.CustomData.empty());
	}
}

namespace {
struct Kind : LocalNotificationBase {
	Date date;
	bool IsSchedulable() const override { return true; }
	Date DateToFireWithoutDelay() const override { return date; }
	int32_t NotificationTypeValue() const override { return 7; }
	void set_NotificationTypeValue(int32_t) override {}
	std::vector<int32_t> valid_notification_types() const override { return {7}; }
};
} // namespace

TEST_CASE("notifications: a delay is added to the date, and a notification without a date stays invalid")
{
	Kind kind;
	// The delay is in seconds: 60 turns 12:00 into 12:01 below. Added to the default date it must
	// not produce a date that looks valid.
	engine::find_field(kind, "delay").as<float>() = 60;
	CHECK_FALSE(kind.to_data_object().is_valid());
	kind.date = at(5, 12);
	CHECK(kind.to_data_object().FireTime == at(5, 12, 1));
	CHECK(kind.to_data_object().Identifier == "0_7");
}

TEST_CASE("notifications: the scheduler applies delay, spacing, limit, blackout, expiry and repeats")
{
	GameFolder().play([] {
		const auto due = [](const char* name, Date date, int32_t priority = 0) {
			return Data{.Identifier = name, .Priority = priority, .FireTime = date};
		};
		// Sets one member of a copy through a pointer to member; the comma expression then returns
		// that copy.
		const auto with = [](Data data, auto member, auto value) { return data.*member = value, data; };
		const auto exact = [&](const char* name, Date date) {
			return with(due(name, date), &Data::IsOutsideSchedulingRules, true);
		};
		// Now is the 5th, 12:00. A past date moves to 12:01, and entries without a name or date
		// are dropped. At equal times the higher priority goes first, then input order, 30 seconds
		// apart. Times such as 23:30 and 04:59:59 move to 05:00, while 22:59 stays. Repeats count
		// from the first date, so 3600 and 7200 give 15:00 and 16:00. An entry that would move
		// past its expiry is dropped. Entries outside the rules keep even a past or night time and
		// are listed last.
		const struct {
			LocalNotificationList input;
			const char* expected;
			int32_t limit = 12;
			int32_t fired = 0;
			std::optional<Date> forced = {};
		} cases[] = {
		    {{due("A", at(1, 9)), due("", at(5, 13)), due("B", {})}, "A 05 12:01:00|"},
		    {{due("A", at(5, 14)), due("B", at(5, 14), 1), due("C", at(5, 14))},
		     "B 05 14:00:00|A 05 14:00:30|C 05 14:01:00|"},
		    {{due("A", at(5, 23, 30)), due("B", at(6, 4, 59, 59), 1), due("C", at(5, 22, 59))},
		     "C 05 22:59:00|B 06 05:00:00|A 06 05:00:30|"},
		    {{with(due("X", at(5, 14)), &Data::RepeatTimes, std::vector{3600, 7200})},
		     "X_00 05 14:00:00|X_01 05 15:00:00|X_02 05 16:00:00|"},
		    {{due("A", at(5, 13)), due("B", at(5, 14)), due("C", at(5, 15))},
		     "A 05 13:00:00|B 05 14:00:00|C 06 05:00:00|",
		     2},
		    {{due("A", at(5, 13)), due("B", at(5, 14))}, "A 05 13:00:00|B 06 05:00:00|", 2, 1},
		    {{due("A", at(5, 13))}, "A 06 05:00:00|", 12, 12},
		    {{due("A", at(5, 13))}, "A 07 10:00:30|", 12, 0, at(7, 10)},
		    {{with(due("A", at(5, 23)), &Data::ExpireTime, at(6, 1)), due("B", at(6, 9))}, "B 06 09:00:00|"},
		    {{exact("A", at(6, 2)), exact("B", at(5, 1))}, "A 06 02:00:00|B 05 01:00:00|"},
		    {{exact("A", at(6, 2)), due("B", at(5, 13))}, "B 05 13:00:00|A 06 02:00:00|"}};

		Date::set_utc_now(at(5, 12).to_utc());
		LocalNotificationsSettings& settings = *LocalNotificationsSettings::Instance() = {};
		// With a limit of 2 the third entry moves to 05:00 on the next day; if one has already
		// fired today, the second one moves.
		for (const auto& row : cases) {
			settings.m_daily_scheduling_limit = row.limit;
			Scheduler::update_fired_notifications_info(row.fired, at(6, 0));
			std::string scheduled;
			for (const Data& data : Scheduler::schedule(row.input, row.forced))
				scheduled += data.Identifier + data.FireTime.text(" dd HH:mm:ss|");
			CHECK(scheduled == row.expected);
		}
		// A count whose end date equals the current time has already lapsed, so it reads as 0.
		Scheduler::update_fired_notifications_info(5, at(5, 12));
		CHECK(Scheduler::retrieve_fired_notifications_info().num_fired_today == 0);
	});
}
