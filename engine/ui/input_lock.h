// Keeps the player from touching something for a while.
#pragma once

#include "engine/core/living.h"
#include "engine/core/routine.h"

namespace engine {

class Component;
class SceneObject;

// One request to leave an object and all below it alone, or the whole screen. What is locked swallows
// touches. It ends with this value, with its owner or with its routine, whichever ends first. In a routine a
// local does:
//	auto lock = lock_input(screen);
class [[nodiscard]] InputLock {
public:
	InputLock() = default;
	InputLock(InputLock&& other) noexcept : m_number(std::exchange(other.m_number, 0)) {}
	InputLock& operator=(InputLock&& other) noexcept
	{
		std::swap(m_number, other.m_number);
		return *this;
	}
	~InputLock() { release(); }
	void release();
	explicit operator bool() const; // it still holds

	static int count(const SceneObject& area);        // requests for exactly this object
	static int count();                               // for the whole screen
	static bool is_locked(const SceneObject& object); // by any of those that concern it

private:
	friend InputLock lock_input(SceneObject*, AnyRef, RoutineHandle);
	uint64_t m_number = 0;
};

// An owner is an object or component that must be active; without one, or without a routine, only the value
// counts.
InputLock lock_input(SceneObject* area, AnyRef owner = {},
                     RoutineHandle routine = {}); // none: the whole screen
InputLock lock_input(const Component& area, AnyRef owner = {}, RoutineHandle routine = {});

} // namespace engine
