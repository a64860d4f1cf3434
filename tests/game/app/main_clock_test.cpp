// The game clock over several starts, also when the device's clock is set back.
#include "engine/core/loop.h"
#include "framework/services/variables/ab_variable.h"
#include "framework/services/variables/ab_variables.h"
#include "game/app/main.h"
#include "game/save/save_system.h"
#include "tests/support/game_run.h"

#include <ctime>
#include <doctest/doctest.h>

using namespace game;
using engine::Date;

namespace {

constexpr double HOUR = 3600, DAY = 24 * HOUR, YEAR = 365 * DAY;

void set_device_clock(double seconds_since_2018)
{
	Date::set_utc_now(Main::BASE_DATE.add_seconds(seconds_since_2018));
}

void log_in_at(double seconds)
{
	set_device_clock(seconds);
	Main::set_time();
}

void pass_to(double seconds)
{
	set_device_clock(seconds);
	Main::update_times();
}

void save()
{
	Main::save();
	CHECK(SaveSystem::finish_writing());
}

#define CHECK_SECONDS(actual, expected) CHECK((actual) == doctest::Approx(expected).epsilon(1e-12))

} // namespace

TEST_CASE("The game clock starts at the device's time, but never before the last logout")
{
	GameFolder folder;
	folder.play([] {
		log_in_at(DAY);
		CHECK_SECONDS(Main::CurrentTime(), DAY);
		CHECK_SECONDS(Main::InstallTime(), DAY);
		CHECK(Main::InstallDate() == Date(2018, 1, 2));
		CHECK(Main::InstallVersion() > 2);
		CHECK(Main::SecondsSinceInstall() == 0);
		CHECK_SECONDS(Main::SecondsUntilMidnight(), 4 * HOUR);
		pass_to(DAY + 100.5);
		CHECK(Main::Date() == Date(2018, 1, 2).add_seconds(100.5));
		CHECK(Main::get_date(DAY + 200.5) == Date(2018, 1, 2).add_seconds(200.5));
		CHECK(Main::get_date(DAY + 10) == Date(2018, 1, 2).add_seconds(10.5)); // whole seconds ago
		CHECK(Main::get_date(5) == Main::InstallDate());
		pass_to(3 * DAY);
		save();
	});
	folder.play([] {
		log_in_at(2.5 * DAY); // half a day before the last logout, which is not yet time cheating
		CHECK_SECONDS(Main::CurrentTime(), 3 * DAY);
		CHECK_SECONDS(Main::SecondsOutOfSync(), 0.5 * DAY);
		CHECK_SECONDS(Main::InstallTime(), DAY);
		CHECK_FALSE(Main::IsTimeCheater());
		pass_to(2.5 * DAY + HOUR);
		save();
		log_in_at(2.5 * DAY + HOUR); // a return from the background does not set the game clock back
		CHECK_SECONDS(Main::CurrentTime(), 3 * DAY + HOUR);
	});
	folder.play([] {
		log_in_at(2.5 * DAY + 2 * HOUR);
		CHECK_SECONDS(Main::CurrentTime(), 2.5 * DAY + 2 * HOUR);
	});
}

TEST_CASE("Setting the device's clock back a day between starts counts once as time cheating")
{
	GameFolder folder;
	folder.play([] {
		log_in_at(100 * DAY);
		save();
	});
	for (int32_t count = 1; count <= 3; ++count)
		folder.play([=] {
			log_in_at((100 - count) * DAY);
			CHECK(Main::TimeCheatCounter() == count);
			CHECK(Main::IsTimeCheater());
			CHECK(Main::IsWaitingForSave());
			CHECK(Main::SecondsOutOfSync() == YEAR);
			CHECK_SECONDS(Main::CurrentTime(), (100 - count) * DAY);
			pass_to((100 - count) * DAY + HOUR);
			CHECK_SECONDS(Main::CurrentTime(), (100 - count) * DAY + HOUR);
			Main::set_TimeCheatCounter(0); // ignored, because the count never falls
			set_device_clock((100 - count) * DAY);
			save();
		});
	folder.play([] { // The player still counts as a time cheater.
		log_in_at(90 * DAY);
		CHECK(Main::IsTimeCheater());
		save();
	});
	folder.play([] {
		hadrix::ABVariables::DEBUG_IS_TIME_CHEATING_ALLOWED->var_value_changed_listener(true);
		log_in_at(50 * DAY);
		CHECK_SECONDS(Main::CurrentTime(), 50 * DAY);
		CHECK(Main::TimeCheatCounter() == 0);
		CHECK(Main::SecondsOutOfSync() == 0);
	});
}

TEST_CASE("The game clock goes on with the frames while the device's clock is set back during play")
{
	GameFolder().play([] {
		engine::Loop::current().step(0.5f); // pass_to() counts another frame of this length.
		log_in_at(10 * DAY);
		double expected = 10 * DAY + 3 * HOUR;
		pass_to(expected);
		for (const double device : {10 * DAY + 2 * HOUR, 9 * DAY, 10 * DAY + 3 * HOUR}) {
			pass_to(device);
			CHECK_SECONDS(Main::CurrentTime(), expected += 0.5);
		}
		pass_to(10 * DAY + 4 * HOUR);
		CHECK_SECONDS(Main::CurrentTime(), 10 * DAY + 4 * HOUR); // The hour from 2 to 3 counts once.
	});
}

TEST_CASE("The daily reset is at four o'clock UTC")
{
	GameFolder().play([] {
		static int s_updates = 0;
		Main::on_main_midnight_updated_event.add<+[] { ++s_updates; }>();
		setenv("TZ", "EET-2", 1);
		tzset();
		log_in_at(10 * DAY + 4 * HOUR - 60);
		CHECK_SECONDS(Main::SecondsUntilMidnight(), 60);
		CHECK_SECONDS(Main::MidnightLocal(), 10 * DAY - 2 * HOUR);
		pass_to(10 * DAY + 4 * HOUR - 1);
		CHECK(s_updates == 1);
		pass_to(10 * DAY + 4 * HOUR + 1);
		CHECK_SECONDS(Main::SecondsUntilMidnight(), DAY - 1);
		CHECK(s_updates == 2);
	});
}
