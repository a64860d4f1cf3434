// Services that live on a scene object of their own, which survives scene changes.
#pragma once

#include "engine/core/loop.h"

#include <string>

namespace hadrix {

// Returns `held` if it is set. Otherwise finds or creates the named object and its T, and caches it in
// `held`.
template<class T> T& persistent_component(engine::Ref<T>& held, const std::string& object_name)
{
	if (held) return *held;
	engine::SceneObject& root = engine::Loop::current().root();
	engine::SceneObject* object = root.find(object_name);
	if (!object) object = &root.add_child(object_name);
	object->survive_scene_changes();
	const engine::Ref<T> found = object->get<T>();
	held = found ? found.get() : &object->add<T>();
	return *held;
}

} // namespace hadrix
