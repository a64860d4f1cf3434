// Which interface classes are made from templates, and new instances of them.
#pragma once

#include "game/base/manager_singleton.h"
#include "game/resources/resource_id.h"

#include <map>
#include <span>
#include <string>
#include <string_view>

namespace game {

// The template of a class is the file that is named after it. A class that is not in the registry, or not
// built yet, gives none.
class UITemplateManager : public ManagerSingleton<UITemplateManager> {
	COMPONENT(UITemplateManager, ManagerSingleton<UITemplateManager>)

	static std::span<const std::string_view> class_names(); // the registry, in its order
	static ResourceID* get_resource_id(std::string_view class_name);
	template<class T> static ResourceID* get_resource_id() { return get_resource_id(T::CLASS_NAME); }
	static bool has_template(std::string_view class_name);

	// Inactive, with a component of that class. A singleton is refused while one lives.
	static engine::Component* instantiate(std::string_view class_name, engine::SceneObject& parent,
	                                      bool is_singleton = false);
	template<class T> static T* instantiate(engine::SceneObject& parent, bool is_singleton = false)
	{
		return dynamic_cast<T*>(instantiate(T::CLASS_NAME, parent, is_singleton));
	}

	// Steps of the tutorial that enrol with its manager. Some come before the others.
	static void add_tutorial(std::string_view class_name, void (*enrol)());
	static void register_tutorials();

private:
	static inline std::map<std::string, engine::Ref<engine::Component>, std::less<>>
	    s_instantiated_singletons;
};

} // namespace game
