// Hands work that arrives on another thread to the main thread.
#pragma once

#include "engine/core/function.h"

namespace hadrix {

class MainThreadDispatcher {
public:
	static void initialize();
	// Thread-safe. Actions run in order in the next frame; those queued before initialize() run after it.
	static void call_on_main(std::function<void()> action_to_call);

private:
	static void on_engine_update_listener(float delta_time);
};

} // namespace hadrix
