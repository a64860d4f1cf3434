// What stands in the scene: a place in the hierarchy, a pose, and components that give it behaviour.
#pragma once

#include "engine/core/component.h"
#include "engine/core/living.h"
#include "engine/core/pose.h"

#include <memory>
#include <string>
#include <string_view>
#include <type_traits>
#include <vector>

namespace engine {

class SceneObject final : public Living {
public:
	std::string name;
	int layer = 0; // 0 to 31: which camera sees it

	// ---- Hierarchy. Any callback may change it.
	SceneObject* parent() const { return m_parent; }
	const std::vector<std::unique_ptr<SceneObject>>& children() const { return m_children; }
	std::vector<SceneObject*> subtree(); // itself and all below it: a copy, for callbacks may change the tree
	bool is_within(const SceneObject& o) const { return this == &o || (m_parent && m_parent->is_within(o)); }
	SceneObject* child(std::string_view child_name) const; // a direct one
	SceneObject* find(std::string_view object_name);       // itself or the first below it, depth first
	size_t sibling_index() const;
	void set_sibling_index(size_t index);  // among its parent's children; the last one when beyond them
	std::string describe() const override; // its path

	SceneObject& add_child(std::string child_name, bool active = true);
	// Which pose stays as it is when the parent changes: the one in the world, the one in the parent, or
	// none, so that it stands where its parent stands.
	enum class Keep { World, Local, Nothing };
	void set_parent(SceneObject& parent, Keep keep = Keep::World);
	void destroy(); // at the end of the frame; alive until then
	bool is_doomed() const { return m_is_doomed; }
	void survive_scene_changes(); // moves to the top of the hierarchy and stays there

	// A copy of it and all below it, with the fields that data may set; references inside point into the
	// copy. It is as active as the original.
	SceneObject& copy(SceneObject& into) const;

	// ---- Activity
	bool active_self() const { return m_active; }
	bool active_in_hierarchy() const { return m_active && (!m_parent || m_parent->active_in_hierarchy()); }
	void set_active(bool active); // callbacks run inside

	// ---- Components. "In children" and "in parents" begin with the object itself.
	template<class T> T& add();                  // wakes at once on an active object
	Component* add(std::string_view class_name); // none when no such class can be made
	template<class T> Ref<T> get() const;        // the first that is a T
	template<class T> std::vector<T*> get_all() const;
	template<class T> Ref<T> in_parents() const;                           // nearest first
	template<class T> Ref<T> in_children(bool with_inactive = true) const; // depth first
	template<class T> std::vector<T*> all_in_children(bool with_inactive = true) const;
	const std::vector<std::unique_ptr<Component>>& components() const { return m_components; }

	// ---- Pose
	const Pose& local() const { return m_local; }
	const Pose& world() const;
	void set_local(const Pose& pose);
	void set_world(const Pose& pose);
	Vec3 position() const { return m_local.position; }
	Vec3 scale() const { return m_local.scale; }
	Vec3 euler() const { return m_local.rotation.euler(); }
	void set_position(Vec3 position) { set_local({position, m_local.rotation, m_local.scale}); }
	void set_scale(Vec3 scale) { set_local({m_local.position, m_local.rotation, scale}); }
	void set_scale(float scale) { set_scale(Vec3{scale, scale, scale}); }
	void set_rotation(Quaternion rotation) { set_local({m_local.position, rotation, m_local.scale}); }
	void set_euler(Vec3 degrees) { set_rotation(Quaternion::from_euler(degrees)); }
	Vec3 world_position() const { return world().position; }
	void set_world_position(Vec3 position);

private:
	friend class Component;
	friend class Loop;
	void collect(std::vector<SceneObject*>& all);
	void follow_activity();
	void tear_down();   // all that happens before its memory goes
	void say_goodbye(); // to its components and then to those below; who is told cannot leave
	void pose_changed();
	void tell_of_parent();
	std::unique_ptr<SceneObject> leave_parent();
	void remove(Component& component);
	Component& adopt(Component* made, uint8_t callbacks);

	SceneObject* m_parent = nullptr;
	std::vector<std::unique_ptr<SceneObject>> m_children;
	std::vector<std::unique_ptr<Component>> m_components;
	Pose m_local;
	mutable Pose m_world;
	mutable bool m_is_world_known = false; // never while its parent's is not
	bool m_active = true, m_is_gone = false, m_is_doomed = false, m_survives = false;
};

template<class T> T& SceneObject::add()
{
	static_assert(std::is_same_v<T, typename T::Self>, "COMPONENT(Class, Base) is missing");
	uint8_t callbacks = 0; // who overrides none of these costs nothing in a frame
	if (!std::is_same_v<decltype(&T::on_start), decltype(&Component::on_start)>)
		callbacks |= Component::Start;
	if (!std::is_same_v<decltype(&T::on_frame), decltype(&Component::on_frame)>)
		callbacks |= Component::Frame;
	if (!std::is_same_v<decltype(&T::on_fixed_step), decltype(&Component::on_fixed_step)>)
		callbacks |= Component::Fixed;
	if (!std::is_same_v<decltype(&T::on_late_frame), decltype(&Component::on_late_frame)>)
		callbacks |= Component::Late;
	return static_cast<T&>(adopt(new T, callbacks));
}

template<class T> Component& add_component(SceneObject& object) { return object.add<T>(); }

template<class T> Ref<T> SceneObject::get() const
{
	for (const auto& component : m_components)
		if (T* found = dynamic_cast<T*>(component.get())) return found;
	return nullptr;
}

template<class T> std::vector<T*> SceneObject::get_all() const
{
	std::vector<T*> all;
	for (const auto& component : m_components)
		if (T* found = dynamic_cast<T*>(component.get())) all.push_back(found);
	return all;
}

template<class T> Ref<T> SceneObject::in_parents() const
{
	for (const SceneObject* object = this; object; object = object->m_parent)
		if (const Ref<T> found = object->get<T>()) return found;
	return nullptr;
}

template<class T> Ref<T> SceneObject::in_children(bool with_inactive) const
{
	if (!with_inactive && !m_active) return nullptr;
	if (const Ref<T> found = get<T>()) return found;
	for (const auto& child : m_children)
		if (const Ref<T> found = child->in_children<T>(with_inactive)) return found;
	return nullptr;
}

template<class T> std::vector<T*> SceneObject::all_in_children(bool with_inactive) const
{
	std::vector<T*> all;
	for (SceneObject* object : const_cast<SceneObject*>(this)->subtree())
		if (with_inactive || object->active_in_hierarchy())
			for (const auto& component : object->m_components)
				if (T* found = dynamic_cast<T*>(component.get())) all.push_back(found);
	return all;
}

} // namespace engine
