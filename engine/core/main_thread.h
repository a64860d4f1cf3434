// Work that other threads hand to the main thread, which runs it at the start of its next frame.
#pragma once

#include "engine/core/function.h"

namespace engine {

void call_on_main_thread(std::function<void()> work); // from any thread; keeps the order
bool is_main_thread();

// For the loop: runs what was handed over before this call; what that hands over waits for the next one.
void run_main_thread_work();

} // namespace engine
