#include "engine/objects/scene_object.h"

#include "engine/core/guarded.h"
#include "engine/core/loop.h"
#include "engine/objects/copying.h"

#include <algorithm>

namespace engine {

std::vector<SceneObject*> SceneObject::subtree()
{
	std::vector<SceneObject*> all;
	collect(all);
	return all;
}

void SceneObject::collect(std::vector<SceneObject*>& all)
{
	all.push_back(this);
	for (const auto& child : m_children) child->collect(all);
}

SceneObject* SceneObject::child(std::string_view child_name) const
{
	const auto at = std::ranges::find_if(m_children, [&](auto& c) { return c->name == child_name; });
	return at != m_children.end() ? at->get() : nullptr;
}

SceneObject* SceneObject::find(std::string_view object_name)
{
	if (name == object_name) return this;
	for (const auto& child : m_children)
		if (SceneObject* found = child->find(object_name)) return found;
	return nullptr;
}

std::string SceneObject::describe() const { return m_parent ? m_parent->describe() + "/" + name : name; }

SceneObject& SceneObject::add_child(std::string child_name, bool active)
{
	SceneObject& child = *m_children.emplace_back(std::make_unique<SceneObject>());
	child.name = std::move(child_name);
	child.layer = layer;
	child.m_parent = this;
	child.m_active = active;
	return child;
}

std::unique_ptr<SceneObject> SceneObject::leave_parent()
{
	auto& siblings = m_parent->m_children;
	const auto at = std::ranges::find(siblings, this, &std::unique_ptr<SceneObject>::get);
	std::unique_ptr<SceneObject> self = std::move(*at);
	siblings.erase(at);
	return self;
}

size_t SceneObject::sibling_index() const
{
	if (!m_parent) return 0;
	const auto& siblings = m_parent->m_children;
	return size_t(std::ranges::find(siblings, this, &std::unique_ptr<SceneObject>::get) - siblings.begin());
}

void SceneObject::set_sibling_index(size_t index)
{
	if (!m_parent || m_is_torn_down || m_parent->m_is_torn_down)
		return; // teardown is iterating over the children
	auto& siblings = m_parent->m_children;
	std::unique_ptr<SceneObject> self = leave_parent();
	siblings.insert(siblings.begin() + std::ptrdiff_t(std::min(index, siblings.size())), std::move(self));
	for (SceneObject* object : subtree()) object->notify_parent_changed();
}

void SceneObject::notify_parent_changed()
{
	for (size_t i = 0; i < m_components.size(); ++i)
		guarded(m_components[i].get(), [&] { m_components[i]->on_parent_changed(); });
}

void SceneObject::set_parent(SceneObject& parent, Keep keep)
{
	if (m_is_torn_down || parent.m_is_torn_down || parent.is_within(*this) || !m_parent)
		return report(this, "cannot move there");
	if (&parent == m_parent && keep != Keep::Nothing) return;
	const Pose in_world = world();
	parent.m_children.push_back(leave_parent());
	m_parent = &parent;
	if (keep == Keep::World) set_world(in_world);
	if (keep == Keep::Nothing) set_local({});
	pose_changed();
	for (SceneObject* object : subtree()) object->notify_parent_changed();
	update_enabled_state();
}

void SceneObject::survive_scene_changes()
{
	m_survives = true;
	if (m_parent && m_parent != &Loop::current().root()) set_parent(Loop::current().root());
}

SceneObject& SceneObject::copy(SceneObject& into) const { return copy_object(*this, into); }

void SceneObject::set_active(bool active)
{
	if (active == m_active || m_is_torn_down) return;
	m_active = active;
	update_enabled_state();
}

void SceneObject::update_enabled_state()
{
	for (SceneObject* object : subtree())
		for (size_t i = 0; i < object->m_components.size(); ++i)
			object->m_components[i]->update_enabled_state();
}

void SceneObject::destroy()
{
	if (std::exchange(m_is_doomed, true)) return;
	Loop::current().m_doomed.push_back(this);
}

void SceneObject::tear_down()
{
	m_active = false;
	m_is_torn_down = true; // no callback can switch it on again
	update_enabled_state();
	tear_down_components();
	for (SceneObject* object : subtree()) {
		for (const auto& component : object->m_components) component->die();
		object->die();
	}
}

void SceneObject::tear_down_components()
{
	m_is_torn_down = true;
	for (size_t i = 0; i < m_components.size(); ++i)
		if (Component& c = *m_components[i]; c.m_is_woken) guarded(&c, [&] { c.on_destroy(); });
	for (size_t i = 0; i < m_children.size(); ++i) m_children[i]->tear_down_components();
}

// ---- Components -----------------------------------------------------------------

Component& SceneObject::adopt(Component* made, uint8_t callbacks)
{
	m_components.push_back(std::unique_ptr<Component>(made));
	made->m_object = this;
	made->m_callbacks = callbacks;
	made->update_enabled_state();
	return *made;
}

Component* SceneObject::add(std::string_view class_name)
{
	const ClassEntry* const entry = ClassRegistry::find(class_name);
	return entry && entry->add_to ? &entry->add_to(*this) : nullptr;
}

void SceneObject::remove(Component& component)
{
	component.tear_down();
	const auto at = std::ranges::find(m_components, &component, &std::unique_ptr<Component>::get);
	const std::unique_ptr<Component> gone = std::move(*at); // erased before its destructor runs
	m_components.erase(at);
}

// ---- Pose -----------------------------------------------------------------------

const Pose& SceneObject::world() const
{
	if (!m_is_world_known) {
		m_world = m_parent ? m_parent->world() * m_local : m_local;
		m_is_world_known = true;
	}
	return m_world;
}

void SceneObject::pose_changed()
{
	if (!std::exchange(m_is_world_known, false)) return; // the descendants are already invalid
	for (const auto& child : m_children) child->pose_changed();
}

void SceneObject::set_local(const Pose& pose)
{
	if (pose == m_local) return;
	m_local = pose;
	pose_changed();
}

void SceneObject::set_world(const Pose& pose)
{
	set_local(m_parent ? m_parent->world().relative(pose) : pose);
}

void SceneObject::set_world_position(Vec3 position)
{
	set_position(m_parent ? m_parent->world().apply_inverse(position) : position);
}

} // namespace engine
