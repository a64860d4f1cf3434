// Runs file operations on a background thread, because waiting for the disk can take longer than a frame.
#pragma once

#include "engine/core/function.h"

#include <cstddef>

namespace engine {

class DiskQueue {
public:
	// Jobs run one at a time, in the order of the calls. A job must own its data and must not use this class.
	// In lockstep it has run when the call returns.
	static void add(std::function<void()> job);
	// Waits until all jobs have run. Any thread may call it, and it is called when the program exits.
	static void finish();
	static size_t num_waiting(); // jobs that have not begun
};

} // namespace engine
