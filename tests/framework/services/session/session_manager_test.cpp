// The number of sessions and the play time, across pauses and restarts.
#include "engine/core/loop.h"
#include "engine/system/preferences.h"
#include "engine/values/date.h"
#include "framework/services/session/session_manager.h"
#include "tests/engine/system/scratch.h"

#include <doctest/doctest.h>

using namespace hadrix;
using engine::Loop;

static std::string s_log;
static void on_pause(bool is_new) { s_log += is_new ? "pause " : "pause-on "; }
static void on_resume(bool is_new) { s_log += is_new ? "new " : "same "; }
static void fail() { throw std::runtime_error("a listener"); }
static void on_quit()
{
	s_log += "quit";
	engine::Preferences::set_int("late", 1);
}

static void start()
{
	engine::Date::set_utc_now(engine::Date(engine::UNIX_EPOCH_TICKS).add_seconds(1000.9));
	SessionManager::OnApplicationPauseEvent().add<&on_pause>();
	SessionManager::OnApplicationResumeEvent().add<&on_resume>();
	SessionManager::OnApplicationQuitEvent().add<&fail>();
	SessionManager::OnApplicationQuitEvent().add<&on_quit>();
	SessionManager::initialize();
	Loop::current().set_time_scale(0.1f);
	Loop::current().step(2);
}

TEST_CASE("The number of sessions and the play time continue after a restart")
{
	const ScratchFolder scratch;
	CHECK(in_new_process(scratch.path, [] {
		if (SessionManager::get_num_sessions_played() != -1 || SessionManager::TotalSecondsInGame() != -1)
			return false;
		start();
		Loop::current().pause(true);
		Loop::current().pause(false);
		SessionManager::set_start_new_session_on_resume(false);
		Loop::current().pause(true);
		Loop::current().pause(false);
		Loop::current().quit();
		return s_log == "pause new pause-on same pause quit" &&
		       SessionManager::get_num_sessions_played() == 2 && SessionManager::IsApplicationQuittingNow &&
		       SessionManager::TimeOfFirstRun() == 1000;
	}));
	CHECK(in_new_process(scratch.path, [] {
		engine::Date::set_utc_now(engine::Date(2024, 1, 1));
		start();
		return SessionManager::get_num_sessions_played() == 3 && SessionManager::TotalSecondsInGame() == 4 &&
		       SessionManager::TimeOfFirstRun() == 1000 && engine::Preferences::get_int("late") == 1;
	}));
}

TEST_CASE("A second session manager removes itself, and a long play time is still counted exactly")
{
	const DataFolder scratch;
	start();
	engine::SceneObject& other = Loop::current().root().add_child("scene's own");
	other.add<SessionManager>();
	Loop::current().step(0);
	CHECK_FALSE(other.get<SessionManager>());

	const float long_time = 1e6f; // seconds
	SessionManager::set_TotalSecondsInGame(long_time);
	for (int i = 0; i < 100; ++i) Loop::current().step(0.01f);
	CHECK(SessionManager::TotalSecondsInGame() == long_time + 1);
}

TEST_CASE("An empty stored time of the first run is replaced")
{
	const DataFolder scratch;
	engine::Preferences::set_string(SessionManager::TIME_OF_FIRST_RUN_SAVE_KEY, "");
	SessionManager::initialize();
	engine::Loop::current().step(0);
	CHECK(SessionManager::TimeOfFirstRun() > 0);
}
