// Starts, replaces and stops timed routines through the slot that the caller keeps for each.
#pragma once

#include "engine/core/function.h"
#include "engine/core/routine.h"

namespace engine {
class Component;
}

namespace hadrix {

// Starting a routine on an inactive object is refused and logged. A null component is silently ignored.
class CoroutineHelper {
public:
	using Action = std::function<void()>;

	static constexpr float WAIT_TOLERANCE = 0.01f;
	static constexpr engine::Wait WAIT_FOR_MILLISECOND{engine::Wait::Update, 0.01}; // 10 ms, despite the name
	static constexpr engine::Wait WAIT_FOR_DECISECOND{engine::Wait::Update, 0.1};
	static constexpr engine::Wait WAIT_FOR_QUARTER_SECOND{engine::Wait::Update, 0.25};
	static constexpr engine::Wait WAIT_FOR_HALF_SECOND{engine::Wait::Update, 0.5};
	static constexpr engine::Wait WAIT_FOR_MINUTE{engine::Wait::Update, 60};
	static constexpr engine::Wait WAIT_FOR_SECONDS_01{engine::Wait::Update, 1};
	static constexpr engine::Wait WAIT_FOR_SECONDS_02{engine::Wait::Update, 2};
	static constexpr engine::Wait WAIT_FOR_SECONDS_03{engine::Wait::Update, 3};
	static constexpr engine::Wait WAIT_FOR_SECONDS_04{engine::Wait::Update, 4};
	static constexpr engine::Wait WAIT_FOR_SECONDS_05{engine::Wait::Update, 5};
	static constexpr engine::Wait WAIT_FOR_SECONDS_06{engine::Wait::Update, 6};
	static constexpr engine::Wait WAIT_FOR_SECONDS_07{engine::Wait::Update, 7};
	static constexpr engine::Wait WAIT_FOR_SECONDS_08{engine::Wait::Update, 8};
	static constexpr engine::Wait WAIT_FOR_SECONDS_09{engine::Wait::Update, 9};
	static constexpr engine::Wait WAIT_FOR_SECONDS_10{engine::Wait::Update, 10};
	static constexpr engine::Wait WAIT_FOR_SECONDS_30{engine::Wait::Update, 30};
	static constexpr engine::Wait WAIT_FOR_SECONDS_60{engine::Wait::Update, 60};
	static constexpr engine::Wait WAIT_FOR_END_OF_FRAME = engine::end_of_frame;
	static constexpr engine::Wait WAIT_FOR_FIXED_UPDATE = engine::next_fixed_step;

	// Replaces the routine in the slot. If the start is refused, the slot is left empty.
	static engine::RoutineHandle start_coroutine(engine::Component* script, engine::Routine routine,
	                                             engine::RoutineSlot& coroutine);
	static void stop_coroutine(engine::Component* script, engine::RoutineSlot& coroutine);
	static void stop_all_coroutines(engine::Component* script);
	static void stop_all_coroutines(engine::Component* script, engine::RoutineSlot& coroutine);
	static bool is_coroutine_possible(engine::Component* script, const Action& action);

	// A delayed call replaces the one pending in the slot. If it is refused, the slot is unchanged.
	static void wait_for_end_of_frame(engine::Component* script, Action action,
	                                  engine::RoutineSlot& coroutine);
	static void wait_to_call(engine::Component* script, Action action, engine::RoutineSlot& coroutine,
	                         bool is_end_of_frame = false);
	static void wait_to_call(engine::Component* script, Action action, engine::RoutineSlot& coroutine,
	                         float delay, bool is_end_of_frame = false);
	static void wait_x_frames(engine::Component* script, Action action, engine::RoutineSlot& coroutine,
	                          int32_t frame_count, bool is_end_of_frame = false);
	// Overload without a slot. Returns an empty handle, without logging, if the component is inactive.
	static engine::RoutineHandle wait_to_call(engine::Component* script, Action action, float delay,
	                                          bool end_of_frame = false);

	static engine::Routine wait_routine(Action action, float delay, bool is_end_of_frame);
	static engine::Routine wait_until_routine(Action action, std::function<bool()> condition);
	static engine::Routine wait_while_routine(Action action, std::function<bool()> condition);

	// Returns a wait for `delay` seconds, in hundredths of a second. A delay within WAIT_TOLERANCE of a
	// common wait (0.1, 0.5, 1 to 10, 30 or 60 seconds) snaps to it.
	static engine::Wait get_yield(double delay);
};

} // namespace hadrix
