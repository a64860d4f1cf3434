#include "engine/objects/component.h"

#include "engine/core/guarded.h"
#include "engine/core/loop.h"
#include "engine/core/scheduler.h"
#include "engine/objects/scene_object.h"

namespace engine {

std::string Component::describe() const { return m_object->describe() + " " + std::string(class_name()); }

bool Component::run_action(std::string_view name, std::string_view argument)
{
	const Action* const action = find_action(name);
	ActionArgument read;
	if (!action || !action->read(argument, read)) return false;
	action->call(*this, read);
	return true;
}

RoutineHandle Component::start_routine(Routine routine)
{
	RoutineHandle handle;
	Loop::current().scheduler().start(this, std::move(routine), handle);
	return handle;
}

void Component::stop_routines()
{
	Loop::current().scheduler().stop_all(this);
	guarded(this, [&] { on_routines_stopped(); });
}

bool Component::is_hosting(RoutineHandle routine) const
{
	return Loop::current().scheduler().is_hosted_by(routine, this);
}

void Component::set_enabled(bool enabled)
{
	if (enabled == m_enabled_self) return;
	m_enabled_self = enabled;
	update_enabled_state();
}

void Component::destroy() { Loop::current().m_doomed_components.push_back(this); }

bool Component::should_be_enabled() const
{
	return m_enabled_self && !m_is_torn_down && m_object->active_in_hierarchy();
}

// Each step checks again, because the previous callback may have changed the state.
void Component::update_enabled_state()
{
	if (m_object->active_in_hierarchy() && !std::exchange(m_is_woken, true)) {
		if (m_callbacks) Loop::current().m_updated_components.push_back(this);
		guarded(this, [&] { on_wake(); });
	}
	if (!should_be_enabled()) {
		if (m_is_enabled)
			stop_routines();
		else
			Loop::current().scheduler().stop_all(this);
	}
	if (should_be_enabled() == m_is_enabled) return;
	m_is_enabled = !m_is_enabled;
	guarded(this, [&] { m_is_enabled ? on_enable() : on_disable(); });
}

void Component::tear_down()
{
	m_is_torn_down = true;
	update_enabled_state();
	if (m_is_woken) guarded(this, [&] { on_destroy(); });
	die();
}

} // namespace engine
