// Finds components on an object's children. "Children" means direct children, and "active" refers to the
// child's own flag. "Sorted" means by object name in locale order. A null object gives a null or empty
// result.
#pragma once

#include "engine/objects/scene_object.h"
#include "engine/system/languages.h"
#include "framework/runtime/scene/game_helper.h"

#include <algorithm>
#include <string>
#include <type_traits>
#include <vector>

namespace hadrix {

class ComponentExtensions {
public:
	using SceneObject = engine::SceneObject;

	template<class T>
	static std::vector<T*> get_components_in_direct_children(const SceneObject* parent,
	                                                         bool include_inactive = false)
	{
		std::vector<T*> found;
		if (!parent) return found;
		for (const auto& child : parent->children())
			if (include_inactive || child->active_self())
				if (const engine::Ref<T> component = child->get<T>()) found.push_back(component.get());
		return found;
	}
	template<class T>
	static std::vector<T*> get_sorted_components_in_direct_children(const SceneObject* parent,
	                                                                bool include_inactive = false)
	{
		return sorted(get_components_in_direct_children<T>(parent, include_inactive));
	}
	// Searches the object and all its descendants.
	template<class T>
	static std::vector<T*> get_sorted_component_list(const SceneObject* parent, bool include_inactive = false)
	{
		return parent ? sorted(parent->all_in_children<T>(include_inactive)) : std::vector<T*>{};
	}
	// Searches only the descendants exactly depth + 1 levels below the object.
	template<class T>
	static std::vector<T*> get_sorted_components_in_children(const SceneObject* parent, int32_t depth,
	                                                         bool include_inactive = false)
	{
		if (!parent || depth < 1)
			return get_sorted_components_in_direct_children<T>(parent, include_inactive);
		std::vector<T*> all;
		for (const auto& child : parent->children()) {
			if (!include_inactive && !child->active_self()) continue;
			std::ranges::copy(get_sorted_components_in_children<T>(child.get(), depth - 1, include_inactive),
			                  std::back_inserter(all));
		}
		return sorted(std::move(all));
	}
	template<class T>
	static T* get_component_in_direct_children(const SceneObject* parent, bool include_inactive = false)
	{
		const std::vector<T*> all = get_components_in_direct_children<T>(parent, include_inactive);
		return all.empty() ? nullptr : all.front();
	}
	// Returns the nearest T on the object itself or an ancestor, or null.
	template<class T>
	static T* get_component_in_parent(const SceneObject* source, bool include_inactive = false)
	{
		for (; source; source = source->parent())
			if (include_inactive || source->active_in_hierarchy())
				if (const engine::Ref<T> found = source->get<T>()) return found.get();
		return nullptr;
	}

	// Enables or disables a component. For a button, its touch area is switched too.
	static void set_enabled(engine::Component* source, bool is_enabled);
	template<class T> static void set_enabled(const std::vector<T>& components, bool is_enabled)
	{
		for (const T& component : components)
			if (component) set_enabled(&*component, is_enabled);
	}

	// Copies the object to the scene root or, with in_place, under the same parent with the same transform.
	static SceneObject* clone(const SceneObject* source, bool in_place = false);
	template<class T> static T* clone(const T* component, bool in_place = false)
	{
		SceneObject* const copy = component ? clone(&component->object(), in_place) : nullptr;
		return copy ? copy->get<T>().get() : nullptr;
	}
	static void destroy_children(const SceneObject* parent);
	template<class T> static void destroy_children_with_component(const SceneObject* parent)
	{
		for (T* component : get_components_in_direct_children<T>(parent, /*include_inactive=*/true))
			component->object().destroy();
	}
	// Creates a child at the parent's position and adds a T to it.
	template<class T> static T* add_child(SceneObject* parent, std::string child_name)
	{
		return parent ? &parent->add_child(std::move(child_name)).template add<T>() : nullptr;
	}

private:
	template<class T> static std::vector<T*> sorted(std::vector<T*> components)
	{
		std::ranges::stable_sort(components, [](const T* a, const T* b) {
			return engine::compare_names(a->object().name, b->object().name) < 0;
		});
		return components;
	}
};

} // namespace hadrix
