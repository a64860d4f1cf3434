// Starts the whole game in a test: without window, sound, network or real time, in a process of its own.
#pragma once

#include "engine/core/function.h"
#include "tests/support/player.h"

#include <string>

// A data folder for one test. Each play() is a separate launch of the game with the same saved data.
//
//	GameFolder folder;
//	folder.play([] { run_to_habitat(); ... });
//	folder.play([] { ... everything is there again ... });
class GameFolder {
public:
	GameFolder();
	~GameFolder();
	const std::string& path() const { return m_path; }

	// Starts the game, runs the script, then quits normally. The test fails if a check in the script fails or
	// the game reports a problem that was not announced with expect_report().
	void play(const std::function<void()>& script);
	// Like play(), but kills the process after the script to simulate a crash.
	void play_and_kill(const std::function<void()>& script);

private:
	void run(const std::function<void()>& script, bool is_killed);
	std::string m_path;
};

// Steps frames, advancing the device clock too, until the condition holds. Fails the test after `seconds` of
// game time.
void run_until(const std::function<bool()>& condition, double seconds = 60);
void run_for(double seconds);
// Runs the start-up and goes from the map, the first screen, to the active habitat. Returns when the habitat
// and its board are idle and the loading picture has gone.
void run_to_habitat();

// The game starts offline in tests. This connects it through the time server's stand-in and returns once it
// counts as connected; the store and the adverts start soon after. It is quickest as a script's first step.
void go_online();

// From now on, reports that contain `part` do not fail the test.
void expect_report(std::string part);
