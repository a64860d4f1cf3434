/*
 * Routines run on a host component, and the caller's slot holds the handle through which a running
 * one is replaced or stopped. The delayed calls with a slot check the host and action first, then
 * start wait_frames(), which waits, empties the slot and runs the action. The delayed calls
 * without a slot share that waiting code but have nothing to clear. Delays in seconds pass through
 * get_yield() in both cases.
 */
#include "framework/runtime/lifecycle/coroutine_helper.h"

#include "engine/core/log.h"
#include "engine/objects/scene_object.h"
#include "framework/runtime/scene/transform_extensions.h"

#include <cmath>

namespace hadrix {

using engine::Component;
using engine::Routine;
using engine::RoutineHandle;
using engine::RoutineSlot;
using engine::Wait;

static bool is_possible(Component* script)
{
	if (!script) return false;
	if (script->object().active_in_hierarchy()) return true;
	engine::log_error("TimeHelper: [" + script->object().name +
	                  "] cannot start coroutine on inactive SceneObject\n" +
	                  TransformExtensions::get_hierarchy(&script->object()));
	return false;
}

RoutineHandle CoroutineHelper::start_coroutine(Component* script, Routine routine, RoutineSlot& coroutine)
{
	// Stopping before the check is what leaves the slot empty on a refused start; after the check,
	// the old routine would keep running.
	coroutine.stop();
	if (is_possible(script)) coroutine.start(script, std::move(routine));
	return coroutine;
}

void CoroutineHelper::stop_coroutine(Component* script, RoutineSlot& coroutine)
{
	// The script serves only as a null check here: the slot's routine is stopped whichever
	// component hosts it.
	if (script) coroutine.stop();
}

void CoroutineHelper::stop_all_coroutines(Component* script)
{
	if (script) script->stop_routines();
}

void CoroutineHelper::stop_all_coroutines(Component* script, RoutineSlot& coroutine)
{
	stop_coroutine(script, coroutine);
	stop_all_coroutines(script);
}

bool CoroutineHelper::is_coroutine_possible(Component* script, const Action& action)
{
	return action && is_possible(script);
}

// ---- Delayed calls --------------------------------------------------------------

// The slot is cleared before the action runs, because the action may schedule another call in it.
static Routine wait_frames(Wait first, int32_t frame_count, bool is_end_of_frame,
                           CoroutineHelper::Action action, RoutineHandle* slot)
{
	// A wait of 0 seconds is skipped. With no frames and no end-of-frame wait either, the action
	// runs in the routine's first step.
	if (first.seconds > 0) co_await first;
	for (int32_t i = 0; i < frame_count; ++i) co_await engine::next_frame;
	if (is_end_of_frame) co_await engine::end_of_frame;
	if (slot) *slot = {};
	if (action) action();
}

void CoroutineHelper::wait_for_end_of_frame(Component* script, Action action, RoutineSlot& coroutine)
{
	wait_x_frames(script, std::move(action), coroutine, 0, /*is_end_of_frame=*/true);
}

void CoroutineHelper::wait_to_call(Component* script, Action action, RoutineSlot& coroutine,
                                   bool is_end_of_frame)
{
	// Waits either for the end of a frame or for the next frame, not for both.
	wait_x_frames(script, std::move(action), coroutine, is_end_of_frame ? 0 : 1, is_end_of_frame);
}

void CoroutineHelper::wait_to_call(Component* script, Action action, RoutineSlot& coroutine, float delay,
                                   bool is_end_of_frame)
{
	if (!is_coroutine_possible(script, action)) return;
	const Wait wait = get_yield(delay);
	// A delay of 0 becomes one frame, so the action is still deferred. With is_end_of_frame it
	// then waits for that frame's end as well, unlike the overload without a delay, which skips
	// the extra frame.
	const int32_t frames = wait.seconds > 0 ? 0 : 1;
	// The routine keeps the slot's address, so the slot must not move or go away while the call is
	// pending.
	coroutine.start(script, wait_frames(wait, frames, is_end_of_frame, std::move(action), &coroutine));
}

void CoroutineHelper::wait_x_frames(Component* script, Action action, RoutineSlot& coroutine,
                                    int32_t frame_count, bool is_end_of_frame)
{
	if (!is_coroutine_possible(script, action)) return;
	coroutine.start(script, wait_frames({}, frame_count, is_end_of_frame, std::move(action), &coroutine));
}

RoutineHandle CoroutineHelper::wait_to_call(Component* script, Action action, float delay, bool end_of_frame)
{
	// Checks the host itself instead of calling is_coroutine_possible(). An empty action is
	// therefore not refused: the routine waits and ends without calling anything.
	if (!script || !script->object().active_in_hierarchy()) return {};
	return script->start_routine(wait_routine(std::move(action), delay, end_of_frame));
}

Routine CoroutineHelper::wait_routine(Action action, float delay, bool is_end_of_frame)
{
	const Wait wait = get_yield(delay);
	return wait_frames(wait, wait.seconds > 0 ? 0 : 1, is_end_of_frame, std::move(action), nullptr);
}

Routine CoroutineHelper::wait_until_routine(Action action, std::function<bool()> condition)
{
	co_await engine::until(std::move(condition));
	if (action) action();
}

Routine CoroutineHelper::wait_while_routine(Action action, std::function<bool()> condition)
{
	co_await engine::as_long_as(std::move(condition));
	if (action) action();
}

Wait CoroutineHelper::get_yield(double delay)
{
	const Wait wait = engine::after(delay);
	// Compares the wait made by after(), not the raw delay. A wait of 1.99 becomes 2, while 0.25
	// matches nothing and is returned unchanged. The common values lie more than twice the
	// tolerance apart, so their order does not matter.
	for (const float common : {0.1f, 0.5f, 1.f, 2.f, 3.f, 4.f, 5.f, 6.f, 7.f, 8.f, 9.f, 10.f, 30.f, 60.f})
		if (std::abs(float(wait.seconds) - common) <= WAIT_TOLERANCE) return {Wait::Update, common};
	return wait;
}

} // namespace hadrix
