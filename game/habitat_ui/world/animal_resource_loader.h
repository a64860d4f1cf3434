// Fetches the portrait and the model of an animal for the widget that shows it.
#pragma once

#include "engine/objects/component.h"
#include "game/habitat_ui/world/widget_animal.h"

namespace game {

// A member of its owner, on which its routines run. It reuses pooled models and keeps at most two loads in
// flight. A failed load leaves the owner without a model or portrait and is not reported.
class AnimalResourceLoader : public engine::Living {
public:
	template<class Owner> void set_owner(Owner* owner) // A component that implements IWidgetAnimal.
	{
		m_script = owner;
		m_owner = owner;
	}

	void load(); // Both of the next two. Each replaces its own running routine.
	void load_portrait();
	void load_world_object();
	void reset(); // Stops loading.

	bool IsLoading() const { return m_resource_load_counter > 0; }
	int32_t ResourceLoadCounter() const { return m_resource_load_counter; }
	void set_ResourceLoadCounter(int32_t count); // Also moves UIManager's game-wide count.

private:
	class CountedLoad;

	IWidgetAnimal* owner() const { return m_script ? m_owner : nullptr; }
	void start(engine::RoutineSlot& slot, engine::Routine routine);
	void set_portrait();
	bool attach_world_object();
	engine::Routine portrait_routine();
	engine::Routine world_object_routine();

	engine::Ref<engine::Component> m_script;
	IWidgetAnimal* m_owner = nullptr;
	int32_t m_resource_load_counter = 0;
	engine::RoutineSlot m_coroutine_portrait;
	engine::RoutineSlot m_coroutine_world_object;
};

} // namespace game
