// The registry of interface classes that are instantiated from templates.
#pragma once

#include "game/base/manager_singleton.h"
#include "game/resources/resource_id.h"

#include <map>
#include <set>
#include <span>
#include <string>
#include <string_view>

namespace game {

// A class's template is the content file named after it. Look-ups return null for a class that is not
// registered or has no template.
class UITemplateManager : public ManagerSingleton<UITemplateManager> {
	COMPONENT(UITemplateManager, ManagerSingleton<UITemplateManager>)

	static std::span<const std::string_view> class_names(); // the registry, in its order
	static ResourceID* get_resource_id(std::string_view class_name);
	template<class T> static ResourceID* get_resource_id() { return get_resource_id(T::CLASS_NAME); }
	static bool has_template(std::string_view class_name);

	// For tests and screenshots only: lets a dormant class (built, but not in the registry) be instantiated
	// for the rest of the process. class_names() is unchanged.
	static void register_dormant(std::string_view class_name) { s_dormant_classes.emplace(class_name); }
	template<class T> static void register_dormant() { register_dormant(T::CLASS_NAME); }

	// Returns the component of a new, inactive instance. Returns null for a singleton whose previous instance
	// still exists.
	static engine::Component* instantiate(std::string_view class_name, engine::SceneObject& parent,
	                                      bool is_singleton = false);
	template<class T> static T* instantiate(engine::SceneObject& parent, bool is_singleton = false)
	{
		return dynamic_cast<T*>(instantiate(T::CLASS_NAME, parent, is_singleton));
	}

	// Tutorial steps add a function that enrols them with TutorialManager. register_tutorials() calls these
	// functions: the priority steps first, then the rest in registry order.
	static void add_tutorial(std::string_view class_name, void (*enrol)());
	static void register_tutorials();

private:
	static inline std::set<std::string, std::less<>> s_dormant_classes;
	static inline std::map<std::string, engine::Ref<engine::Component>, std::less<>>
	    s_instantiated_singletons;
};

} // namespace game
