/*
 * Plays one game folder four times and checks what each start says about the session before it. A
 * kill while paused does not count as a crash, but a kill after resuming does. The crash is
 * reported at the next start, and that session's normal end clears it for the last.
 */
#include "engine/core/log.h"
#include "engine/core/loop.h"
#include "framework/device/crash_detection_manager.h"
#include "framework/services/metrics/metrics.h"
#include "tests/support/game_run.h"
#include "tests/support/metrics_tap.h"

#include <doctest/doctest.h>
#include <string>

using engine::Loop;
using hadrix::CrashDetectionManager;

namespace {

int s_crash_events = 0;
std::string s_log;

void note_log(const std::string& text, const std::string&, engine::LogKind) { s_log += text; }

void start_and_expect(bool has_crashed)
{
	// Both listeners are in place before the game starts, because the crash is detected and logged
	// during the start.
	engine::on_log_event().add<&note_log>();
	MetricsTap::install([](const hadrix::MetricEventData& event) {
		s_crash_events += event.EventName == "Hadrix:CrashDetectionManager:ShutDownProblemDetected";
	});
	run_to_habitat();
	CHECK(CrashDetectionManager::DidLastSessionCrash() == has_crashed);
	CHECK(s_crash_events == int(has_crashed));
}

} // namespace

TEST_CASE("Crash detection: a game killed in the foreground is reported once as crashed, and no other")
{
	GameFolder folder;
	folder.play_and_kill([] {
		start_and_expect(/*has_crashed=*/false);
		Loop::current().pause(true);
		CrashDetectionManager::log_potentially_unsafe_action("Downloads", "while paused");
	});
	folder.play_and_kill([] {
		start_and_expect(/*has_crashed=*/false);
		Loop::current().pause(true);
		Loop::current().pause(false);
		CrashDetectionManager::log_potentially_unsafe_action("Downloads", "unchecked bundle");
	});
	folder.play([] {
		start_and_expect(/*has_crashed=*/true);
		// The action was noted by the killed session, so it must have outlived the kill to appear
		// in this log.
		CHECK(s_log.find("Downloads: unchecked bundle") != s_log.npos);
	});
	folder.play([] { start_and_expect(/*has_crashed=*/false); });
}
