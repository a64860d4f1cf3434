// Base of every manager: one component of the main scene, reached through static functions.
#pragma once

#include "engine/core/function.h"
#include "framework/runtime/lifecycle/coroutine_helper.h"
#include "game/base/listening.h"
#include "game/base/validation_behavior.h"

namespace game {

// Data() returns the first validated instance that woke, or null. That instance holds the manager's authored
// data and hosts its routines. See listening.h for listen<>().
template<class T> class ManagerSingleton : public ValidationBehavior, public StaticListening<T> {
public:
	static T* Data() { return s_data.get(); }
	static engine::SceneObject* SceneObject() { return s_data ? &s_data->object() : nullptr; }

	static engine::RoutineHandle start_coroutine(engine::Routine routine, engine::RoutineSlot& handle)
	{
		return hadrix::CoroutineHelper::start_coroutine(component(), std::move(routine), handle);
	}
	static void stop_coroutine(engine::RoutineSlot& handle) { handle.stop(); }
	static void stop_all_coroutines() { hadrix::CoroutineHelper::stop_all_coroutines(component()); }
	// A delayed call replaces the one pending in the slot. The delay is in seconds; without one the action
	// runs in the next frame.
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
