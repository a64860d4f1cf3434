// SceneObject: a node of the scene hierarchy, with a pose and components.
#pragma once

#include "engine/objects/component.h"
#include "engine/objects/living.h"
#include "engine/objects/pose.h"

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
	// This object and all descendants, as a snapshot that is safe against changes to the tree.
	std::vector<SceneObject*> subtree();
	bool is_within(const SceneObject& o) const { return this == &o || (m_parent && m_parent->is_within(o)); }
	SceneObject* child(std::string_view child_name) const; // direct children only; null if not found
	SceneObject* find(std::string_view object_name); // searches this object, then its descendants depth first
	size_t sibling_index() const;
	void set_sibling_index(size_t index);  // an index past the end makes it the last child
	std::string describe() const override; // its path

	SceneObject& add_child(std::string child_name, bool active = true);
	// What set_parent() preserves: the world pose, the local pose, or nothing (the local pose is reset).
	enum class Keep { World, Local, Nothing };
	void set_parent(SceneObject& parent, Keep keep = Keep::World);
	void destroy(); // at the end of the frame; alive until then
	bool is_doomed() const { return m_is_doomed; }
	void survive_scene_changes(); // moves to the top of the hierarchy and stays there

	// Deep-copies this object under `into`, including authored fields and the active flag. References within
	// the subtree are redirected to the copies.
	SceneObject& copy(SceneObject& into) const;

	// ---- Activity
	bool active_self() const { return m_active; }
	bool active_in_hierarchy() const { return m_active && (!m_parent || m_parent->active_in_hierarchy()); }
	void set_active(bool active); // runs the components' callbacks before returning

	// ---- Components. "In children" and "in parents" begin with the object itself.
	template<class T> T& add();                  // wakes at once on an active object
	Component* add(std::string_view class_name); // null if the class is unknown or abstract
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
	void update_enabled_state();
	void tear_down();            // runs all teardown that precedes deletion
	void tear_down_components(); // tears down the components, then the children
	void pose_changed();
	void notify_parent_changed();
	std::unique_ptr<SceneObject> leave_parent();
	void remove(Component& component);
	Component& adopt(Component* made, uint8_t callbacks);

	SceneObject* m_parent = nullptr;
	std::vector<std::unique_ptr<SceneObject>> m_children;
	std::vector<std::unique_ptr<Component>> m_components;
	Pose m_local;
	mutable Pose m_world;
	// m_world is up to date; always false while the parent's flag is false.
	mutable bool m_is_world_known = false;
	bool m_active = true;
	bool m_is_torn_down = false;
	bool m_is_doomed = false;
	bool m_survives = false;
};

template<class T> T& SceneObject::add()
{
	static_assert(std::is_same_v<T, typename T::Self>, "COMPONENT(Class, Base) is missing");
	uint8_t callbacks = 0; // only overridden callbacks are called each frame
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
