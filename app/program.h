// The ways to run the game: in its window, without one, or for a picture.
#pragma once

#include <string>

namespace game {

class Program {
public:
	static constexpr const char* FIRST_SCENE = "Loading";

	// Plays until the window is closed. A player is told if the last save fails.
	static int play(bool has_player = true);
	// Like play(), and prints the lines of Narrator. Fails when anything was reported.
	static int play_narrated();
	// Steps that many seconds of game time on an empty data folder, without window, sound or real time. Fails
	// when anything was reported.
	static int run_headless(double seconds);
	// Draws a screen, popup or widget into a picture; "all": every one of them, with a page to leaf through.
	// Fails when anything was reported.
	static int save_shot(const std::string& name, const std::string& path);

	// Call once a frame after start(): leaves the map for the active habitat as soon as it can. Returns true
	// when the habitat and its board are idle.
	static bool advance_to_habitat();
	// Start-up common to all modes: creates the interface root and loads the first scene in the next frame.
	// Without tutorials, the game starts with every step complete and the toaster unlocked.
	static void start(bool has_tutorials = false);
};

} // namespace game
