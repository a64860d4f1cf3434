#include "framework/runtime/lifecycle/main_thread_dispatcher.h"

#include "engine/core/guarded.h"
#include "engine/core/log.h"
#include "framework/runtime/lifecycle/engine_event_manager.h"

#include <atomic>
#include <deque>
#include <mutex>

namespace hadrix {

static std::atomic<bool> s_is_initialized;

namespace {

struct ActionQueue {
	std::mutex mutex;
	std::deque<std::function<void()>> actions;

	std::function<void()> take()
	{
		const std::lock_guard lock(mutex);
		if (actions.empty()) return {};
		std::function<void()> first = std::move(actions.front());
		actions.pop_front();
		return first;
	}
};

ActionQueue& queue()
{
	static ActionQueue& shared = *new ActionQueue; // never freed: plugins may call until the very end
	return shared;
}

} // namespace

void MainThreadDispatcher::initialize()
{
	if (s_is_initialized.exchange(true)) return;
	EngineEventManager::Instance()
	    .on_engine_update_event.add<&MainThreadDispatcher::on_engine_update_listener>();
}

void MainThreadDispatcher::call_on_main(std::function<void()> action_to_call)
{
	if (!s_is_initialized)
		engine::log_error("MainThreadDispatcher: call_on_main: System has not been initialized!");
	if (!action_to_call) return;
	const std::lock_guard lock(queue().mutex);
	queue().actions.push_back(std::move(action_to_call));
}

// Runs the actions until the queue is empty, so actions that they queue run in the same frame. Each runs
// without the lock.
void MainThreadDispatcher::on_engine_update_listener(float)
{
	while (const std::function<void()> action = queue().take()) engine::guarded(nullptr, action);
}

} // namespace hadrix
