// Queries and small changes on scene objects. For a null or destroyed object, changes do nothing and queries
// return a neutral value.
#pragma once

#include "game/base/scene_node.h"
#include "game/enums/animation_type.h"
#include "game/util/class_tests.h"

#include <string_view>
#include <vector>

namespace engine {
class CallbackList;
class Collider;
} // namespace engine

namespace game {

namespace QuibHelper {

// ---- Activity: in the hierarchy, or by the object's own flag. Lists hold objects or components, by pointer
// or reference.
bool is_active(SceneNode node, bool is_active_in_hierarchy = true);
bool is_any_child_active(SceneNode node, bool is_active_in_hierarchy = true);
bool is_parent_active(SceneNode node, bool is_active_in_hierarchy = true);
void set_parent_active(SceneNode node, bool is_active);
template<class List> bool is_any_active(const List& list, bool is_active_in_hierarchy = true)
{
	for (const auto& each : list)
		if (is_active(each, is_active_in_hierarchy)) return true;
	return false;
}
template<class List>
engine::SceneObject* get_active_transform(const List& list, bool is_active_in_hierarchy = true)
{
	for (const auto& each : list)
		if (is_active(each, is_active_in_hierarchy)) return SceneNode(each).get();
	return nullptr;
}
// Returns the first component T on an active list entry, or null.
template<class T, class List> T* get_active(const List& list, bool is_active_in_hierarchy = true)
{
	for (const auto& each : list)
		if (is_active(each, is_active_in_hierarchy))
			if (const engine::Ref<T> found = SceneNode(each)->template get<T>()) return found.get();
	return nullptr;
}

// ---- Place and kind
bool is_child_of(SceneNode node, SceneNode parent);            // at any depth; true if both are the same
int32_t get_layer(SceneNode node);                             // -1 for null
int32_t get_depth(SceneNode node, std::string_view root_name); // number of ancestors below the named one
bool has_component(SceneNode node, std::string_view class_name);
template<class... T> bool has_any_component(SceneNode node)
{
	return node && (... || bool(node->template get<T>()));
}
template<class T> bool has_component(SceneNode node) { return has_any_component<T>(node); }
template<class List> std::string_view get_type(const List& components, size_t index) // class name, or empty
{
	return index < components.size() && components[index] ? components[index]->class_name()
	                                                      : std::string_view();
}
// Returns the index of the first component of exactly class T, else of the first of a base or derived class,
// else -1.
template<class T, class List> int32_t get_index(const List& components)
{
	for (const bool is_exact : {true, false})
		for (size_t i = 0; i < components.size(); ++i)
			if (components[i] && (is_exact ? components[i]->class_name() == T::CLASS_NAME
			                               : is_assignable(components[i]->class_name(), T::CLASS_NAME)))
				return int32_t(i);
	return -1;
}
bool has_event(const engine::CallbackList& delegates, const engine::Component* target,
               std::string_view event_name);
int32_t compare_position_x(SceneNode a, SceneNode b); // by world x: -1, 0 or 1; null sorts last

// ---- Position, scale and enabling
void set_x(SceneNode node, float x, bool is_local);
void set_y(SceneNode node, float y, bool is_local);
void set_z(SceneNode node, float z, bool is_local);
void set_x_y(SceneNode node, float x, float y, bool is_local);
void mirror_x(SceneNode node); // the local position
void mirror_y(SceneNode node);
void mirror_z(SceneNode node);
void copy_position(SceneNode moved, SceneNode target); // in the world
void copy_position_to_center(SceneNode moved, const engine::Collider* target);
void set_local_scale(SceneNode node, engine::Vec3 scale);
template<class List> void enable_all(const List& components, bool is_enabled = true)
{
	for (const auto& each : components)
		if (each) each->set_enabled(is_enabled);
}
template<class List> void disable_all(const List& components) { enable_all(components, false); }
template<class T, class List>
std::vector<T*> get_components_in_children(const List& list, bool include_inactive = false)
{
	std::vector<T*> all;
	for (const SceneNode each : list)
		if (each)
			for (T* const found : each->template all_in_children<T>(include_inactive)) all.push_back(found);
	return all;
}
template<class T> void set_enabled(SceneNode source, bool is_enabled, bool include_inactive = false)
{
	enable_all(get_components_in_children<T>(std::vector{source}, include_inactive), is_enabled);
}

// ---- Animals of the world
template<class List> void play_animation(const List& animals, AnimationType type)
{
	for (const auto& animal : animals)
		if (animal) animal->play_animation(type);
}
template<class List> void start_ambient_behavior(const List& animals)
{
	for (const auto& animal : animals)
		if (animal) animal->start_ambient_behavior();
}
template<class List> void stop_pathing(const List& animals)
{
	for (const auto& animal : animals)
		if (animal) animal->stop_pathing(), animal->start_idling();
}

} // namespace QuibHelper
} // namespace game
