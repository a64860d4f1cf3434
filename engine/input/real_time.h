// Drives the loop from the machine's clock, for a game in a window.
#pragma once

namespace engine {

// The run time (FrameTime::unscaled_now) follows a clock that keeps counting while the machine sleeps. A
// frame plays at most LONGEST_FRAME of it, so nothing jumps after a halt. While the loop is paused no frames
// run.
class RealTime {
public:
	static constexpr float LONGEST_FRAME = 0.1f; // seconds
	static constexpr double LONGEST_HALT = 10;   // seconds; a longer gap is reported as a pause and a resume

	static void run();          // returns when the loop quits, which SIGHUP, SIGINT and SIGTERM ask it to do
	static bool is_signalled(); // one of these signals has come
	// Lets the seconds since the last call pass: runs one frame, or only reads events while the loop is
	// paused.
	static void advance(double seconds);
};

} // namespace engine
