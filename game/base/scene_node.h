// A parameter type for functions that work on a scene object.
#pragma once

#include "engine/objects/scene_object.h"

namespace game {

// Converts from a scene object or a component, given by pointer or Ref. May be null. Does not notice when the
// object is destroyed, so store a Ref instead.
class SceneNode {
public:
	SceneNode(std::nullptr_t = nullptr) {}
	SceneNode(engine::SceneObject* object) : m_object(object) {}
	SceneNode(const engine::Component* component) : m_object(component ? &component->object() : nullptr) {}
	template<class T> SceneNode(const engine::Ref<T>& reference) : SceneNode(reference.get()) {}

	explicit operator bool() const { return m_object; }
	engine::SceneObject* operator->() const { return m_object; }
	engine::SceneObject& operator*() const { return *m_object; }
	engine::SceneObject* get() const { return m_object; }

private:
	engine::SceneObject* m_object = nullptr;
};

} // namespace game
