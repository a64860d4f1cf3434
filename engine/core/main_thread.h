// Work that other threads hand to the main thread, which runs it at the start of its next frame.
#pragma once

#include "engine/core/function.h"

namespace engine {

void call_on_main_thread(std::function<void()> work); // from any thread; keeps the order
bool is_main_thread();

// Called by Loop. Runs the work queued so far; work queued meanwhile waits for the next call.
void run_main_thread_work();

// In lockstep, the main thread waits for short jobs that it would otherwise leave to another thread. Their
// results then arrive in the same frame on every run, however busy the machine is. Only tests and --shot
// switch it on.
void set_lockstep(bool is_on);
bool is_lockstep();

} // namespace engine
