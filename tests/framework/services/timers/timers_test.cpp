// Stopwatch, daily, date and network timers, also after a restart.
#include "engine/core/developer_build.h"
#include "engine/system/preferences.h"
#include "framework/services/session/network_state_manager.h"
#include "framework/services/session/network_time.h"
#include "framework/services/session/session_manager.h"
#include "framework/services/timers/timer_manager.h"
#include "tests/engine/system/scratch.h"
#include "tests/framework/services/session/fake_time_servers.h"

#include <cmath>
#include <doctest/doctest.h>

using namespace hadrix;
using engine::Date;
using engine::TimeSpan;

static std::string s_log;
static void on_updated(const std::string&, float remaining) { s_log += std::to_string(int(remaining)); }
static void on_alert(const std::string&) { s_log += "!"; }
static void on_reset(const std::string&) { s_log += "r"; }
static void on_cancelled(const std::string&) { s_log += "c"; }
static void on_finished(const std::string& id) { s_log += id + " "; }
static void cancel(const std::string& id) { TimerManager::cancel_timer(id); }

static TimeSpan seconds(double count) { return TimeSpan::from_seconds(count); }
static void steps(int count)
{
	while (count--) engine::Loop::current().step(1);
}

TEST_CASE("A stopwatch timer counts down, raises its alert, finishes and starts again")
{
	const DataFolder scratch;
	TimerStopwatch::on_time_updated_event.add<&on_updated>();
	TimerStopwatch::on_timer_alert_reached_event.add<&on_alert>();
	TimerStopwatch::on_timer_finished_event.add<&on_finished>();
	Timer::on_timer_reset_event.add<&on_reset>();
	Timer::on_timer_cancelled_event.add<&on_cancelled>();

	const auto timer = TimerManager::add_stopwatch_timer("x", seconds(5), seconds(2), true, true, true);
	CHECK(engine::Preferences::get_string("TimerManager::Timer_x") ==
	      R"({"AlertFired":false, "AlertTime":2, "OriginalDuration":5, "PausingEnabled":true, )"
	      R"("RecurringEnabled":true, "RemainingDuration":5})");
	steps(6);
	CHECK(s_log == "432!10x r4");
	TimerManager::pause_timers(true);
	steps(3);
	TimerManager::pause_timers(false);
	CHECK(timer->TimeRemaining() == seconds(4));
	CHECK(timer->text() ==
	      "Type<Hadrix.TimerStopwatch>: ID=x, TimeRemaining=00:00:04, Savable=True, Pausable=True, "
	      "RecurringTrue, OriginalDuration=5s, RemainingDuration=4s, Paused=False, Alerts At 2s remaining");
	TimerManager::save_data();
	TimerManager::cancel_timer("x");
	CHECK_FALSE(engine::Preferences::has("TimerManager::Timer_x"));
	steps(2);
	CHECK(s_log == "432!10x r4c");

	s_log.clear();
	TimerStopwatch::on_timer_finished_event.add<&cancel>(); // cancels the timer from its own event
	TimerManager::add_stopwatch_timer("y", seconds(1), seconds(1), false, false, true);
	steps(3);
	CHECK(s_log == "0y cr");
	CHECK_FALSE(TimerManager::get_timer("y"));
}

TEST_CASE("A daily timer fires at its next time of day, once or every day")
{
	const DataFolder scratch;
	TimerDaily::on_timer_finished_event.add<&on_finished>();
	Date::set_utc_now(Date(2024, 1, 1, 5, 0, 0, Date::Utc));
	const struct {
		int32_t hour, minute;
		Date target;
	} cases[] = {
	    {4, 0, Date(2024, 1, 2, 4)}, {6, 30, Date(2024, 1, 1, 6, 30)}, {25, 61, Date(2024, 1, 2, 1, 1)}};
	for (const auto& c : cases)
		CHECK(TimerDaily("", c.hour, c.minute, false, false).TargetDate() == c.target);

	const auto once = TimerManager::add_daily_timer("once", 4, 0, false, false);
	const auto always = TimerManager::add_daily_timer("always", 4, 0, false, true);
	CHECK(once->OriginalDuration() == seconds(23 * 3600));
	Date::set_utc_now(Date(2024, 1, 3, 4, 0, 0, Date::Utc)); // two of its times have passed
	steps(4);
	CHECK(s_log == "once always always ");
	CHECK(always->TargetDate() == Date(2024, 1, 4, 4));
	CHECK(once->TimeRemaining() == TimeSpan{});
	TimerManager::reset_timer("once");
	CHECK(once->TargetDate() == Date(2024, 1, 3, 4));
}

TEST_CASE("The timer manager allows one timer for each id, and stores only persistent ones")
{
	const DataFolder scratch;
	const Date now(2024, 1, 1, 0, 0, 0, Date::Utc);
	Date::set_utc_now(now);
	CHECK(TimerManager::add_daily_timer("daily", 4, 0, false, true));
	CHECK_FALSE(TimerManager::add_stopwatch_timer("daily", seconds(1), {}, true, true, true));
	CHECK_FALSE(TimerManager::add_date_timer("past", now, true));
	CHECK_FALSE(TimerManager::add_date_timer("", now.add_days(1), true));
	CHECK(TimerManager::add_date_timer("date", now.add_days(1), true));
	CHECK(TimerManager::add_date_timer("fleeting", now.add_days(1), false));
	CHECK(TimerManager::get_target_date("nobody") == now);
	CHECK(TimerManager::get_time_remaining("date") == TimeSpan::from_days(1));
	TimerManager::save_data();
	CHECK(engine::Preferences::get_string("TimerManager::CurrentTimerIds") == "daily~3,date~1");

	engine::Preferences::set_string("TimerManager::CurrentTimerIds",
	                                "b~9,daily~Daily,c~X,~1,d~0~1,gone~0,date~1");
	engine::Preferences::flush();
	CHECK(in_new_process(scratch.path, [&] {
		engine::set_developer_build(true);
		TimerManager::non_destructive_clear_timer_tracker();
		TimerManager::force_load_timers();
		for (const char* id : {"b", "c", "", "d", "gone", "fleeting"})
			if (TimerManager::get_timer(id)) return false;
		return TimerManager::get_target_date("daily") == now.add_seconds(4 * 3600) &&
		       TimerManager::get_target_date("date") == now.add_days(1);
	}));
}

// Starts the timers. The time servers answer with `date`, and with ten seconds more at each later request.
static void start_network_time(FakeTimeServers& servers, Date date)
{
	for (int i = 0; i < 100; ++i)
		servers.replies.push_back({FakeTimeServers::reply(date.add_seconds(i * 10))});
	TimerDaily::on_timer_finished_event.add<&on_finished>();
	TimerNetwork::on_timer_finished_event.add<&on_finished>();
	NetworkStateManager::initialize();
	SessionManager::initialize();
	NetworkTime::initialize();
	TimerManager::init();
}

TEST_CASE("Timers on network time are kept after a restart and fire once")
{
	const ScratchFolder scratch;
	const Date evening(2024, 1, 1, 23, 58, 0, Date::Utc);
	CHECK(in_new_process(scratch.path, [&] {
		FakeTimeServers servers;
		start_network_time(servers, evening);
		const auto network = TimerManager::add_network_timer("hour", seconds(3600));
		TimerManager::add_daily_timer("midnight", 0, 0, true, false);
		if (network->TargetDate() != Date(Date::MAX_TICKS)) return false;
		run(5);
		const bool is_armed = network->TargetDate() == evening.add_seconds(3600) &&
		                      TimerManager::get_target_date("midnight") == Date(2024, 1, 2);
		engine::Loop::current().quit();
		return is_armed && s_log.empty();
	}));
	CHECK(in_new_process(scratch.path, [&] {
		FakeTimeServers servers;
		start_network_time(servers, evening.add_seconds(3700));
		run(30);
		if (s_log != "hour midnight " && s_log != "midnight hour ") return false;
		engine::Loop::current().quit();
		return true;
	}));
	CHECK(in_new_process(scratch.path, [&] {
		FakeTimeServers servers;
		start_network_time(servers, evening.add_seconds(8000));
		run(30);
		return s_log.empty() && TimerManager::get_timer("hour") && TimerManager::get_timer("midnight");
	}));
}

TEST_CASE("A stopwatch timer of a day stays exact over many frames of 1/60 second")
{
	const DataFolder scratch;
	engine::set_developer_build(true);
	TimerStopwatch timer("day", seconds(86400), {}, /*persists=*/false, /*pausable=*/false,
	                     /*recurring=*/false);
	for (int frame = 0; frame < 60 * 600; ++frame) timer.fake_time_passage(1 / 60.f);
	CHECK(std::abs(timer.TimeRemaining().total_seconds() - 85800) < 0.01);
}

TEST_CASE("A network timer queries the date again before it fires")
{
	const DataFolder scratch;
	FakeTimeServers servers;
	const Date noon(2024, 1, 1, 12, 0, 0, Date::Utc);
	start_network_time(servers, noon);
	servers.replies = {{FakeTimeServers::reply(noon)},
	                   {FakeTimeServers::reply(noon.add_seconds(47))}, // the query at half of the time
	                   {}, // the first query at the target is not answered
	                   {FakeTimeServers::reply(noon.add_seconds(100))}};
	TimerManager::add_network_timer("soon", seconds(93));
	run(90);
	CHECK(s_log.empty());
	run(40);
	CHECK(s_log == "soon ");
	CHECK(servers.asked.size() == 4);
}
