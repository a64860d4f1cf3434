#include "tests/support/game_run.h"

#include "app/program.h"
#include "engine/core/event.h"
#include "engine/core/log.h"
#include "engine/core/loop.h"
#include "engine/core/main_thread.h"
#include "engine/core/random.h"
#include "engine/system/files.h"
#include "engine/values/date.h"
#include "framework/runtime/device/framework_settings.h"
#include "framework/runtime/diagnostics/debug_manager.h"
#include "framework/services/session/network_state_manager.h"
#include "platform/leanplum/festival_rotation.h"
#include "platform/servers/time_server.h"
#include "tests/support/child_process.h"
#include "tests/support/failed_checks.h"
#include "tests/support/time_limit.h"

#include <algorithm>
#include <csignal>
#include <cstdio>
#include <cstdlib>
#include <doctest/doctest.h>
#include <sys/wait.h>
#include <unistd.h>
#include <vector>

using engine::Loop;

static std::vector<std::string> s_expected;
static uint32_t s_launches = 0; // The launches since the latest folder was made. Seeds the random numbers.

static void check_report(const std::string& text, const std::string&, engine::LogKind kind)
{
	if (kind == engine::LogKind::Message || kind == engine::LogKind::Warning) return;
	const bool is_expected = std::ranges::any_of(
	    s_expected, [&](const std::string& part) { return text.find(part) != text.npos; });
	if (!is_expected) FAIL_CHECK("the game reported: " << text);
}

static void check_framework_error(const std::string& text) { check_report(text, {}, engine::LogKind::Error); }

void expect_report(std::string part) { s_expected.push_back(std::move(part)); }

GameFolder::GameFolder() : m_path("/tmp/tallowick-test-XXXXXX")
{
	REQUIRE(mkdtemp(m_path.data()));
	s_launches = 0;
}

GameFolder::~GameFolder() { engine::delete_recursively(m_path); }

void GameFolder::play(const std::function<void()>& script) { run(script, false); }
void GameFolder::play_and_kill(const std::function<void()>& script) { run(script, true); }

// Runs in the child process. A failed REQUIRE aborts the script, but the game still closes normally.
static int play_here(const std::string& path, const std::function<void()>& script, bool is_killed)
{
	engine::set_data_folder(path);
	engine::set_lockstep(true);
	engine::Random::global().set_seed(s_launches);
	hadrix::FrameworkSettings::Instance().m_time_servers.clear(); // tests have no network
	platform::FestivalRotation::IsServed = false;                 // see start_with_festivals()
	engine::on_log_event().add<&check_report>();
	hadrix::DebugManager::on_error_event.add<&check_framework_error>();
	game::Program::start();
	try {
		script();
		if (is_killed) return failed_checks();
		Loop::current().quit();
		Loop::current().close();
	} catch (const std::exception& failure) {
		FAIL_CHECK("the script ended with: " << std::string(failure.what()));
	} catch (...) { // a failed REQUIRE, already reported
	}
	return failed_checks();
}

void GameFolder::run(const std::function<void()>& script, bool is_killed)
{
	++s_launches;
	restart_time_limit();
	std::fflush(nullptr);
	const pid_t child = fork_child();
	REQUIRE(child >= 0);
	if (child == 0) {
		const int failed = play_here(m_path, script, is_killed);
		std::fflush(nullptr);
		if (is_killed && failed == 0) std::raise(SIGKILL);
		_exit(std::min(failed, 100));
	}
	int status = 0;
	waitpid(child, &status, 0);
	const bool is_good = is_killed ? WIFSIGNALED(status) && WTERMSIG(status) == SIGKILL : status == 0;
	CHECK_MESSAGE(is_good, "the game failed in its own process; see the messages above");
}

static void step_frame()
{
	engine::Date::set_utc_now(engine::Date::utc_now().add_seconds(1 / 60.0));
	Loop::current().step(1 / 60.f);
}

void run_until(const std::function<bool()>& condition, double seconds)
{
	for (double passed = 0; !condition(); passed += 1 / 60.0) {
		if (passed > seconds) FAIL("the condition was not met within " << seconds << " seconds of game time");
		step_frame();
	}
}

void run_to_habitat() { run_until(&game::Program::advance_to_habitat); }

void go_online()
{
	hadrix::FrameworkSettings::Instance().m_time_servers = {platform::TIME_SERVER_STAND_IN};
	run_until(&hadrix::NetworkStateManager::isConnected);
}

void run_for(double seconds)
{
	for (double passed = 0; passed < seconds; passed += 1 / 60.0) step_frame();
}
