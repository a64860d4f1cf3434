/*
 * Creates the persistent component on first use and, when it wakes, hooks it to the loop's pause
 * and quit events, which it passes on through its own.
 */
#include "framework/runtime/lifecycle/engine_event_manager.h"

#include "framework/runtime/scene/persistent_object.h"

namespace hadrix {

EngineEventManager& EngineEventManager::Instance()
{
	return persistent_component(s_instance, EVENT_OBJECT_NAME);
}

void EngineEventManager::on_wake()
{
	engine::Loop::current().on_pause_event.add<&EngineEventManager::pause>(this);
	engine::Loop::current().on_quit_event.add<&EngineEventManager::quit>(this);
}

} // namespace hadrix
