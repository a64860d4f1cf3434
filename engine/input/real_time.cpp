#include "engine/input/real_time.h"

#include "engine/core/loop.h"
#include "engine/input/input.h"

#include <SDL.h>
#include <algorithm>
#include <chrono>
#include <csignal>
#include <thread>
#include <time.h>

namespace engine {

static constexpr int PAUSED_WAIT_MILLISECONDS = 500; // a signal does not always end the wait for an event

static double seconds_since_boot()
{
	timespec now{};
	clock_gettime(CLOCK_BOOTTIME, &now);
	return double(now.tv_sec) + double(now.tv_nsec) * 1e-9;
}

// Returns the shortest time that a frame may take, in seconds. It sets the pace where the display does not.
// It is less than one refresh of the fastest display: a longer wait would miss refreshes, and movement would
// stutter.
static double shortest_frame()
{
	constexpr double SPARE = 0.0007; // seconds; a sleep takes a little longer than asked
	constexpr int MOST = 500;        // refreshes a second; keeps the result positive for any reported rate
	int rate = 60;                   // refreshes a second; some displays do not report theirs
	SDL_DisplayMode mode{};
	for (int i = 0; i < SDL_GetNumVideoDisplays(); ++i)
		if (SDL_GetCurrentDisplayMode(i, &mode) == 0) rate = std::max(rate, mode.refresh_rate);
	return 1.0 / std::min(rate, MOST) - SPARE;
}

static volatile std::sig_atomic_t s_is_signalled = false;

// A closed terminal also breaks any pipe that the log is written to, which must not end the game before it
// has saved.
static void quit_on_signals()
{
	for (const int signal : {SIGHUP, SIGINT, SIGTERM}) {
		const auto previous = std::signal(signal, [](int) { s_is_signalled = true; });
		if (previous == SIG_IGN) std::signal(signal, SIG_IGN); // such as SIGHUP with nohup
	}
	std::signal(SIGPIPE, [](int) {});
}

bool RealTime::is_signalled() { return s_is_signalled; }

void RealTime::run()
{
	quit_on_signals();
	Loop& loop = Loop::current();
	for (double last = seconds_since_boot(); !loop.is_quitting();) {
		if (loop.is_paused()) SDL_WaitEventTimeout(nullptr, PAUSED_WAIT_MILLISECONDS);
		const double now = seconds_since_boot();
		advance(now - last);
		last = now;
		std::this_thread::sleep_for(
		    std::chrono::duration<double>(now + shortest_frame() - seconds_since_boot()));
		if (is_signalled()) loop.quit();
	}
}

void RealTime::advance(double seconds)
{
	Loop& loop = Loop::current();
	if (loop.is_paused()) {
		loop.skip(seconds);
		return Input::current().take_events();
	}
	const float delta = std::min(float(seconds), LONGEST_FRAME);
	// The pause comes before the clocks move, so its listeners still see the moment when the halt began.
	if (seconds > LONGEST_HALT) loop.pause(true);
	loop.skip(std::max(0.0, seconds - delta));
	loop.pause(false);
	loop.step(delta);
}

} // namespace engine
