/*
 * Routines run on one persistent component, and a list ties each owner and name to a routine
 * handle. An entry whose routine has ended counts as not running and is swept at the next accepted
 * start. Owners are compared by address and never dereferenced, so they need not be engine
 * objects.
 */
#include "framework/runtime/lifecycle/coroutine_manager.h"

#include "engine/core/scheduler.h"
#include "framework/runtime/scene/persistent_object.h"

#include <algorithm>

namespace hadrix {

CoroutineManager& CoroutineManager::Instance()
{
	return persistent_component(s_instance, COROUTINE_MANAGER_NAME);
}

bool CoroutineManager::start_coroutine(const void* calling_object, const std::string& coroutine_name,
                                       engine::Routine routine)
{
	if (is_running(calling_object, coroutine_name)) return false;
	m_named.remove_if([](const Named& n) { return !n.routine; });
	// Register the name before the first step, which may stop the routine or call is_running().
	Named& named = m_named.emplace_back(calling_object, coroutine_name);
	// List nodes stay in place, so named.routine remains a valid target even if the first step
	// adds other entries.
	engine::Loop::current().scheduler().start(this, std::move(routine), named.routine);
	return true;
}

bool CoroutineManager::is_running(const void* calling_object, const std::string& coroutine_name) const
{
	return std::ranges::any_of(m_named, [&](const Named& n) {
		return n.owner == calling_object && n.name == coroutine_name && n.routine;
	});
}

void CoroutineManager::stop_coroutine(const void* calling_object, const std::string& coroutine_name)
{
	const auto at = std::ranges::find_if(
	    m_named, [&](const Named& n) { return n.owner == calling_object && n.name == coroutine_name; });
	if (at == m_named.end()) return;
	// Copies the handle, since erasing the entry destroys the stored one.
	engine::RoutineHandle routine = at->routine;
	m_named.erase(at); // erase first: the routine's destructors may start the same name again
	routine.stop();
}

void CoroutineManager::stop_all_coroutines()
{
	// Empties the member first, so a routine started while these stop lands in the fresh list and
	// is not stopped by this loop.
	for (Named& named : std::exchange(m_named, {})) named.routine.stop();
}

engine::Routine CoroutineThrowable::coroutine()
{
	try {
		// Moves the source out, so the wrapped routine can be run only once.
		co_await std::move(m_source);
	} catch (...) {
		CoroutineException = std::current_exception();
	}
}

} // namespace hadrix
