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

// Returns the size, reduced in proportion where a window of it would not fit between the desktop's panels
// with its title bar.
static Vec2 fit(Vec2 size, int display)
{
	constexpr float FRAME_HEIGHT = 64;
	SDL_Rect usable;
	if (SDL_GetDisplayUsableBounds(display, &usable) != 0 || usable.w <= 0 || float(usable.h) <= FRAME_HEIGHT)
		return size;
	return size * std::min({1.f, float(usable.w) / size.x, (float(usable.h) - FRAME_HEIGHT) / size.y});
}

// Returns the window flags that are kept. In a damaged file, SDL_WINDOW_FULLSCREEN can stand alone, which
// would change the display's resolution.
static uint32_t kept_state()
{
	const uint32_t state = uint32_t(Preferences::get_int(KEY_STATE)) & STATES;
	const bool is_full = (state & SDL_WINDOW_FULLSCREEN_DESKTOP) == SDL_WINDOW_FULLSCREEN_DESKTOP;
	return is_full ? state : state & SDL_WINDOW_MAXIMIZED;
}

// X11 counts in pixels, so there the given size grows on a display that has many of them.
WindowPlace WindowPlace::find(int width, int height)
{
	constexpr float LEAST_SHARE = 2.f / 3; // of the display's shorter side
	const int display = std::clamp(Preferences::get_int(KEY_DISPLAY), 0, SDL_GetNumVideoDisplays() - 1);
	const float side = shorter_side(display);
	const auto is_playable = [&](Vec2 size) {
		return size.x >= float(width) / 2 && size.y >= float(height) / 2;
	};
	// A damaged file can hold any number, also one that would leave only a line of the window once it fits.
	Vec2 size = Vec2{Preferences::get_float(KEY_WIDTH), Preferences::get_float(KEY_HEIGHT)} * side;
	if (is_playable(size)) size = fit(size, display);
	if (!is_playable(size)) {
		const bool is_in_pixels = std::string_view(SDL_GetCurrentVideoDriver()) == "x11";
		size = Vec2{float(width), float(height)} *
		       std::max(1.f, is_in_pixels ? LEAST_SHARE * side / float(height) : 0);
		size = fit(size, display);
	}
	return {display, int(std::lround(size.x)), int(std::lround(size.y)), kept_state()};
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
