// Base of every manager: one component of the main scene, reached through static operations.
#pragma once

#include "engine/core/function.h"
#include "framework/runtime/lifecycle/coroutine_helper.h"
#include "game/base/validation_behavior.h"

namespace game {

// class BoardManager : public ManagerSingleton<BoardManager> { COMPONENT(BoardManager,
// ManagerSingleton<BoardManager>) ... The first validated instance that wakes is Data(), where its authored
// data stands and its routines run.
template<class T> class ManagerSingleton : public ValidationBehavior {
public:
	static T* Data() { return s_data.get(); }
	static engine::SceneObject* SceneObject() { return s_data ? &s_data->object() : nullptr; }

	static engine::RoutineHandle start_coroutine(engine::Routine routine, engine::RoutineSlot& handle)
	{
		return hadrix::CoroutineHelper::start_coroutine(component(), std::move(routine), handle);
	}
	static void stop_coroutine(engine::RoutineSlot& handle) { handle.stop(); }
	static void stop_all_coroutines() { hadrix::CoroutineHelper::stop_all_coroutines(component()); }
	// Delayed calls replace what is pending in the slot. Without a delay: in the next frame.
	static void wait_to_call(std::function<void()> action, engine::RoutineSlot& handle,
	                         bool is_end_of_frame = false)
	{
		hadrix::CoroutineHelper::wait_to_call(component(), std::move(action), handle, is_end_of_frame);
	}
	static void wait_to_call(std::function<void()> action, engine::RoutineSlot& handle, double delay,
	                         bool is_end_of_frame = false)
	{
		hadrix::CoroutineHelper::wait_to_call(component(), std::move(action), handle, float(delay),
		                                      is_end_of_frame);
	}

protected:
	void on_wake() override
	{
		ValidationBehavior::on_wake();
		if (IsValidated() && !s_data) s_data = static_cast<T*>(this);
	}

private:
	static engine::Component* component() { return s_data.get(); }
	static inline engine::Ref<T> s_data;
};

} // namespace game
