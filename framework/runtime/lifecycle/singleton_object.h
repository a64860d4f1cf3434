// Singleton holder for a service that is a scene component. The live instance is looked up, never created.
#pragma once

#include "engine/core/loop.h"
#include "engine/values/value.h"
#include "framework/runtime/lifecycle/unit_test_mode.h"
#include "framework/runtime/scene/engine_object_creator.h"

namespace hadrix {

template<class T> class SingletonObject {
public:
	// Once made, a test instance takes precedence over the live one for as long as its reference
	// holds, even if test mode has been switched off.
	T* Instance()
	{
		if (UnitTestManager::IsUnitTestingActive() && !m_unit_test_instance) create_unit_test_instance();
		if (m_unit_test_instance) return m_unit_test_instance.get();
		// Searches the scene only while no live instance is stored. Inactive objects are skipped,
		// so the result can be null.
		if (!m_instance)
			m_instance = engine::Loop::current().root().template in_children<T>(/*with_inactive=*/false);
		return m_instance.get();
	}
	// Replaces the test instance while a test object exists, and the live one otherwise, so a test
	// does not disturb the live reference.
	void set_Instance(T* instance)
	{
		(m_unit_test_game_object ? m_unit_test_instance : m_instance) = instance;
	}

	T& create_unit_test_instance(engine::SceneObject* parent_object = nullptr,
	                             const engine::ValueMap& serialized_fields = {})
	{
		if (engine::SceneObject* const earlier = m_unit_test_game_object.get()) {
			// Unregisters before destroying, so that in test mode the list does not keep a pointer
			// to a dead object.
			SingletonUnitTestMode::remove_test_instance_object(earlier);
			earlier->destroy();
		}
		T& made = EngineObjectCreator::create_object<T>(parent_object, serialized_fields);
		// Both references are set before the object is deactivated, so code that the deactivation
		// triggers already finds this instance.
		m_unit_test_instance = &made;
		m_unit_test_game_object = &made.object();
		made.object().set_active(false);
		// Registers the scene object, not the component: the removal above looks up the same
		// pointer.
		SingletonUnitTestMode::add_test_instance_object(&made.object());
		return made;
	}

private:
	engine::Ref<engine::SceneObject> m_unit_test_game_object;
	engine::Ref<T> m_unit_test_instance;
	engine::Ref<T> m_instance;
};

// Base of component services: provides static access to the type's SingletonObject.
template<class T> class ComponentSingleton {
public:
	// Can return null outside test mode, when the scene has no active T.
	static T* Instance() { return s_singleton_object.Instance(); }
	static void set_Instance(T* instance) { s_singleton_object.set_Instance(instance); }
	static T& create_unit_test_instance(engine::SceneObject* parent_object = nullptr,
	                                    const engine::ValueMap& serialized_fields = {})
	{
		return s_singleton_object.create_unit_test_instance(parent_object, serialized_fields);
	}

private:
	// Static in a template, so each service type has its own holder.
	static inline SingletonObject<T> s_singleton_object;
};

} // namespace hadrix
