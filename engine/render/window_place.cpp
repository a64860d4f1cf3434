#include "engine/render/window_place.h"

#include "engine/system/preferences.h"

#include <SDL.h>
#include <algorithm>
#include <string>

namespace engine {

static constexpr const char* KEY_DISPLAY = "Window::Display";
static constexpr const char* KEY_STATE = "Window::State"; // the SDL flags of STATES
static constexpr uint32_t STATES = SDL_WINDOW_MAXIMIZED | SDL_WINDOW_FULLSCREEN;

static SDL_Rect bounds_of(int display)
{
	SDL_Rect bounds{};
	SDL_GetDisplayBounds(display, &bounds);
	return bounds;
}

static std::string size_key(const char* side, const SDL_Rect& display)
{
	return std::string("Window::") + side + " on " + std::to_string(display.w) + "x" +
	       std::to_string(display.h);
}

int WindowPlace::display()
{
	const int index = Preferences::get_int(KEY_DISPLAY);
	return index > 0 && index < SDL_GetNumVideoDisplays() ? index : 0;
}

bool WindowPlace::find_size(int& width, int& height)
{
	const SDL_Rect bounds = bounds_of(display());
	if (!Preferences::has(size_key("Width", bounds))) return false;
	width = std::max(1, Preferences::get_int(size_key("Width", bounds)));
	height = std::max(1, Preferences::get_int(size_key("Height", bounds)));
	return true;
}

void WindowPlace::restore(SDL_Window* window)
{
	const int middle = SDL_WINDOWPOS_CENTERED_DISPLAY(display());
	if (display() != SDL_GetWindowDisplayIndex(window)) SDL_SetWindowPosition(window, middle, middle);
	const auto state = uint32_t(Preferences::get_int(KEY_STATE));
	if (state & SDL_WINDOW_MAXIMIZED) SDL_MaximizeWindow(window);
	if (state & SDL_WINDOW_FULLSCREEN) SDL_SetWindowFullscreen(window, SDL_WINDOW_FULLSCREEN_DESKTOP);
}

void WindowPlace::keep(SDL_Window* window)
{
	const int display = SDL_GetWindowDisplayIndex(window);
	const uint32_t state = SDL_GetWindowFlags(window) & STATES;
	Preferences::set_int(KEY_DISPLAY, display);
	Preferences::set_int(KEY_STATE, int32_t(state));

	int width = 0, height = 0;
	SDL_GetWindowSize(window, &width, &height);
	const SDL_Rect bounds = bounds_of(display);
	// Under X11, SDL does not notice when the desktop's own command makes a window full screen.
	if (state || (width == bounds.w && height == bounds.h)) return;
	Preferences::set_int(size_key("Width", bounds), width);
	Preferences::set_int(size_key("Height", bounds), height);
}

} // namespace engine
