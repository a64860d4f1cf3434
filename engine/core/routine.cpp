#include "engine/core/routine.h"

#include "engine/core/guarded.h"
#include "engine/core/loop.h"
#include "engine/core/scheduler.h"
#include "engine/objects/component.h"
#include "engine/objects/scene_object.h"

#include <algorithm>
#include <cmath>

namespace engine {

Wait after(double seconds) { return {Wait::Update, std::max(0.0, std::nearbyint(seconds * 100) / 100)}; }

static bool has_lost_object(const Routine::promise_type& promise)
{
	return promise.self != Id{} && !Living::is_alive(promise.self);
}

bool Routine::promise_type::can_go_on() const { return !*is_stopped && !has_lost_object(*this); }

// Any step may have destroyed the routine's object.
bool Routine::step(const bool& is_stopped)
{
	promise_type& promise = m_frame.promise();
	if (has_lost_object(promise)) return false;
	promise.is_stopped = &is_stopped;
	if (promise.inner) {
		if (promise.inner->step(is_stopped) || is_stopped) return true;
		promise.inner = nullptr;
		if (has_lost_object(promise)) return false;
	}
	m_frame.resume();
	return !m_frame.done() && !has_lost_object(promise);
}

bool Routine::is_orphaned() const
{
	const promise_type& promise = m_frame.promise();
	return has_lost_object(promise) || (promise.inner && promise.inner->is_orphaned());
}

void Routine::rethrow_failure() const
{
	if (m_frame.promise().failure) std::rethrow_exception(m_frame.promise().failure);
}

Wait Routine::wait() const
{
	const promise_type& promise = m_frame.promise();
	return promise.inner ? promise.inner->wait() : promise.wait;
}

Routine until(std::function<bool()> condition)
{
	do co_await next_frame;
	while (!condition());
}

Routine as_long_as(std::function<bool()> condition)
{
	do co_await next_frame;
	while (condition());
}

Routine until_over(RoutineHandle routine)
{
	do co_await next_frame;
	while (routine);
}

RoutineHandle::operator bool() const { return m_run != 0 && Loop::current().scheduler().is_running(*this); }

void RoutineHandle::stop()
{
	if (m_run != 0) Loop::current().scheduler().stop(std::exchange(*this, {}));
}

void RoutineSlot::start(Component* host, Routine routine)
{
	stop();
	stop(); // destroying the old routine may have started another in this slot
	Loop::current().scheduler().start(host, std::move(routine), *this);
}

// Clear the slot before the action runs, because it may schedule the next call.
static Routine delayed_call(RoutineHandle* slot, Wait when, std::function<void()> action)
{
	co_await when;
	*slot = {};
	action();
}

void RoutineSlot::call(Component* host, Wait when, std::function<void()> action)
{
	if (action && Scheduler::accepts(host)) start(host, delayed_call(this, when, std::move(action)));
}

} // namespace engine
