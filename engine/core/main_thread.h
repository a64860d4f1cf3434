// Work that other threads hand to the main thread, which runs it at the start of its next frame.
#pragma once

#include "engine/core/function.h"

namespace engine {

void call_on_main_thread(std::function<void()> work); // from any thread; keeps the order
bool is_main_thread();

// Called by Loop. Runs the work queued so far; work queued meanwhile waits for the next call.
void run_main_thread_work();

} // namespace engine
