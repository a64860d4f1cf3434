/*
 * Collects work from other threads under a lock and runs it on the main thread, in posting order,
 * once per frame.
 */
#include "engine/core/main_thread.h"

#include "engine/core/guarded.h"

#include <mutex>
#include <thread>
#include <utility>
#include <vector>

namespace engine {

namespace {

struct Handover {
	std::mutex mutex;
	std::vector<std::function<void()>> work;
	const std::thread::id main = std::this_thread::get_id();
};

Handover& handover()
{
	static Handover& shared =
	    *new Handover; // never freed: a thread may still ask for it while the program ends
	return shared;
}

// Making it during static initialisation records the thread that starts the program as the main
// one, not whichever thread happens to ask first.
[[maybe_unused]] const Handover& s_made_by_the_main_thread = handover();

bool s_is_lockstep = false;

} // namespace

void set_lockstep(bool is_on) { s_is_lockstep = is_on; }
bool is_lockstep() { return s_is_lockstep; }

void call_on_main_thread(std::function<void()> work)
{
	const std::lock_guard lock(handover().mutex);
	handover().work.push_back(std::move(work));
}

bool is_main_thread() { return std::this_thread::get_id() == handover().main; }

void run_main_thread_work()
{
	std::vector<std::function<void()>> work;
	{
		// Held only for the swap: a step that posts more work would otherwise lock the mutex a
		// second time. What it posts waits for the next run.
		const std::lock_guard lock(handover().mutex);
		work.swap(handover().work);
	}
	for (const std::function<void()>& step : work) guarded(nullptr, step);
}

} // namespace engine
