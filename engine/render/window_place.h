// Where the game's window opens, and how large.
#pragma once

#include <cstdint>

struct SDL_Window;

namespace engine {

struct WindowPlace {
	int display = 0; // index
	int width = 0;
	int height = 0;
	uint32_t state = 0; // the window flags of SDL for a maximised or full-screen window

	// Returns the place of the last window that keep() was called for. Without one, the window gets the given
	// size, scaled in proportion to suit the desktop.
	static WindowPlace find(int width, int height);
	// Stores the window's place in the preferences.
	static void keep(SDL_Window* window);
};

} // namespace engine
