// How the player left the game's window: its size, its display, and whether it was maximised or full screen.
#pragma once

struct SDL_Window;

namespace engine {

// Kept in the preferences. Each size of a display has a window size of its own, because players change
// displays and take the preferences to other computers.
class WindowPlace {
public:
	static int display(); // the display to open the window on, as an index
	// Returns false, and changes nothing, if no size is kept for that display.
	static bool find_size(int& width, int& height);
	static void restore(SDL_Window* window); // everything but the size, with which a window opens
	static void keep(SDL_Window* window);
};

} // namespace engine
