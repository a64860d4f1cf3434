// Starts the whole game in a test: without window, sound, network or real time, in a process of its own.
#pragma once

#include "engine/core/function.h"
#include "tests/support/player.h"

#include <string>

// A data folder for one test. Starting the game again on it is what a player does the next day.
//
//	GameFolder folder;
//	folder.play([] { run_until([] { return Main::IsGamePlayable(); }); ... });
//	folder.play([] { ... everything is there again ... });
class GameFolder {
public:
	GameFolder();
	~GameFolder();
	const std::string& path() const { return m_path; }

	// The game starts, the script plays, the window is closed. Its failed checks fail this test, and so does
	// anything that the game reports, unless the script expects it.
	void play(const std::function<void()>& script);
	// The same, but the process is killed after the script, as when the battery is taken out.
	void play_and_kill(const std::function<void()>& script);

private:
	void run(const std::function<void()>& script, bool is_killed);
	std::string m_path;
};

// Steps frames of the running game, the device's clock with them, until the condition holds; a failure after
// that many seconds of game time.
void run_until(const std::function<bool()>& condition, double seconds = 60);
void run_for(double seconds);

// What the game may report from here on; the texts that contain this are not counted.
void expect_report(std::string part);
