// Starts, replaces and stops timed routines through the slot that the caller keeps for each.
#pragma once

#include "engine/core/function.h"
#include "engine/core/routine.h"

namespace engine {
class Component;
}

namespace hadrix {

// Nobody is started on an inactive object: that is logged. Without a component nothing happens, silently.
class CoroutineHelper {
public:
	using Action = std::function<void()>;

	static constexpr float WAIT_TOLERANCE = 0.01f;
	static constexpr engine::Wait WAIT_FOR_MILLISECOND{engine::Wait::Update, 0.01}; // ten of them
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

	// Replaces what runs in the slot. A refused start leaves it empty.
	static engine::RoutineHandle start_coroutine(engine::Component* script, engine::Routine routine,
	                                             engine::RoutineSlot& coroutine);
	static void stop_coroutine(engine::Component* script, engine::RoutineSlot& coroutine);
	static void stop_all_coroutines(engine::Component* script);
	static void stop_all_coroutines(engine::Component* script, engine::RoutineSlot& coroutine);
	static bool is_coroutine_possible(engine::Component* script, const Action& action);

	// Delayed calls replace what is pending in the slot; a refused one leaves that as it was.
	static void wait_for_end_of_frame(engine::Component* script, Action action,
	                                  engine::RoutineSlot& coroutine);
	static void wait_to_call(engine::Component* script, Action action, engine::RoutineSlot& coroutine,
	                         bool is_end_of_frame = false);
	static void wait_to_call(engine::Component* script, Action action, engine::RoutineSlot& coroutine,
	                         float delay, bool is_end_of_frame = false);
	static void wait_x_frames(engine::Component* script, Action action, engine::RoutineSlot& coroutine,
	                          int32_t frame_count, bool is_end_of_frame = false);
	// Without a slot: none, silently, while the component is inactive.
	static engine::RoutineHandle wait_to_call(engine::Component* script, Action action, float delay,
	                                          bool end_of_frame = false);

	static engine::Routine wait_routine(Action action, float delay, bool is_end_of_frame);
	static engine::Routine wait_until_routine(Action action, std::function<bool()> condition);
	static engine::Routine wait_while_routine(Action action, std::function<bool()> condition);

	// The wait for a delay: hundredths of a second; within the tolerance of a common wait, that one.
	static engine::Wait get_yield(double delay);
};

} // namespace hadrix
