#include "engine/ui/input_lock.h"

#include "engine/core/component.h"
#include "engine/core/scene_object.h"

#include <algorithm>
#include <vector>

namespace engine {

namespace {

struct Request {
	uint64_t number;
	Ref<SceneObject> area; // none: the whole screen
	bool is_for_area;
	AnyRef owner;
	bool has_owner;
	RoutineHandle routine;
	bool has_routine;

	bool holds() const
	{
		if (is_for_area && !area) return false;
		return (!has_owner || is_active(owner)) && (!has_routine || routine);
	}
	static bool is_active(const AnyRef& owner)
	{
		Living* const living = owner.living();
		if (const auto* component = dynamic_cast<Component*>(living))
			return component->object().active_in_hierarchy();
		if (const auto* object = dynamic_cast<SceneObject*>(living)) return object->active_in_hierarchy();
		return living;
	}
};

} // namespace

// Those that still hold.
static std::vector<Request>& requests()
{
	static auto& all = *new std::vector<Request>;
	std::erase_if(all, [](const Request& r) { return !r.holds(); });
	return all;
}

InputLock lock_input(SceneObject* area, AnyRef owner, RoutineHandle routine)
{
	static uint64_t s_last_number = 0;
	InputLock lock;
	lock.m_number = ++s_last_number;
	requests().push_back({lock.m_number, area, area != nullptr, owner, owner.id() != Id{}, routine,
	                      routine != RoutineHandle{}});
	return lock;
}

InputLock lock_input(const Component& area, AnyRef owner, RoutineHandle routine)
{
	return lock_input(&area.object(), owner, routine);
}

void InputLock::release()
{
	if (const uint64_t number = std::exchange(m_number, 0))
		std::erase_if(requests(), [&](const Request& r) { return r.number == number; });
}

InputLock::operator bool() const
{
	return m_number &&
	       std::ranges::any_of(requests(), [&](const Request& r) { return r.number == m_number; });
}

int InputLock::count(const SceneObject& area)
{
	return int(std::ranges::count_if(requests(), [&](const Request& r) { return r.area.get() == &area; }));
}

int InputLock::count()
{
	return int(std::ranges::count_if(requests(), [](const Request& r) { return !r.is_for_area; }));
}

bool InputLock::is_locked(const SceneObject& object)
{
	return std::ranges::any_of(requests(),
	                           [&](const Request& r) { return !r.is_for_area || object.is_within(*r.area); });
}

} // namespace engine
