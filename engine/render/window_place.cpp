#include "engine/render/window_place.h"

#include "engine/system/preferences.h"
#include "engine/values/math.h"

#include <SDL.h>
#include <algorithm>
#include <cmath>
#include <string_view>

namespace engine {

static constexpr const char* KEY_DISPLAY = "Window::Display";
static constexpr const char* KEY_STATE = "Window::State";
static constexpr const char* KEY_WIDTH = "Window::Width";
static constexpr const char* KEY_HEIGHT = "Window::Height";
static constexpr uint32_t STATES = SDL_WINDOW_MAXIMIZED | SDL_WINDOW_FULLSCREEN_DESKTOP;

// Returns the length of the display's shorter side. The window's size is kept in proportion to it, because
// players change displays and take the preferences to other computers.
static float shorter_side(int display)
{
	SDL_Rect bounds{};
	SDL_GetDisplayBounds(display, &bounds);
	return float(std::max(1, std::min(bounds.w, bounds.h)));
}

// The window must fit between the desktop's panels with its title bar. X11 counts in pixels, so there the
// given size also grows on a display that has many of them.
WindowPlace WindowPlace::find(int width, int height)
{
	constexpr float FRAME_HEIGHT = 64;
	constexpr float LEAST_SHARE = 2.f / 3; // of the display's shorter side
	const int display = std::clamp(Preferences::get_int(KEY_DISPLAY), 0, SDL_GetNumVideoDisplays() - 1);
	const float side = shorter_side(display);
	Vec2 size = Vec2{Preferences::get_float(KEY_WIDTH), Preferences::get_float(KEY_HEIGHT)} * side;
	// A damaged file can hold any number, and the window would shrink to a line when it is fitted below.
	const bool is_kept =
	    size.x >= float(width) / 2 && size.y >= float(height) / 2 && std::max(size.x, size.y) < 8 * side;
	if (!is_kept) {
		const bool is_in_pixels = std::string_view(SDL_GetCurrentVideoDriver()) == "x11";
		size = Vec2{float(width), float(height)} *
		       std::max(1.f, is_in_pixels ? LEAST_SHARE * side / float(height) : 0);
	}
	SDL_Rect usable;
	if (SDL_GetDisplayUsableBounds(display, &usable) == 0 && usable.w > 0 && float(usable.h) > FRAME_HEIGHT)
		size = size * std::min({1.f, float(usable.w) / size.x, (float(usable.h) - FRAME_HEIGHT) / size.y});
	return {display, int(std::lround(size.x)), int(std::lround(size.y)),
	        uint32_t(Preferences::get_int(KEY_STATE)) & STATES};
}

void WindowPlace::keep(SDL_Window* window)
{
	const int display = SDL_GetWindowDisplayIndex(window);
	const uint32_t state = SDL_GetWindowFlags(window) & STATES;
	Preferences::set_int(KEY_DISPLAY, display);
	Preferences::set_int(KEY_STATE, int32_t(state));
	int width = 0, height = 0;
	SDL_GetWindowSize(window, &width, &height);
	const Vec2 size = Vec2{float(width), float(height)} / shorter_side(display);
	// The size of a window that fills the display is not kept. Its state does not always tell: under X11, SDL
	// does not report that the desktop's own command has made a window full screen.
	if (state || std::min(size.x, size.y) >= 1) return;
	Preferences::set_float(KEY_WIDTH, size.x);
	Preferences::set_float(KEY_HEIGHT, size.y);
}

} // namespace engine
