// Makes instances of templates and keeps those that were dismissed, a pool for each path.
#pragma once

#include "engine/core/scene_object.h"
#include "game/base/manager_singleton.h"
#include "game/resources/resource_base.h"
#include "game/resources/resource_definition.h"

#include <memory>
#include <string>

namespace game {

// The loading of a template that was asked for ahead of its first instance.
struct ResourceRequest {
	bool is_done = false; // also when there is no such template
};

// Without a template, or the component asked for, there is nothing, and no report.
class ResourceManager : public ManagerSingleton<ResourceManager> {
	COMPONENT(ResourceManager, ManagerSingleton<ResourceManager>)

	using Object = engine::SceneObject;
	using Request = std::shared_ptr<const ResourceRequest>;
	static constexpr const char* DIRECTORY_DLC = "Assets/DLC/";
	static constexpr const char* DIRECTORY_TEXTURES = "Textures/";
	static constexpr const char* DIRECTORY_UI = "UI/";
	static constexpr const char* DIRECTORY_FESTIVALS = "Festivals/";
	static constexpr const char* DIRECTORY_PRODUCTS = "Products/";
	static constexpr const char* PATH_DLC_TEXTURES_UI = "Assets/DLC/Textures/UI/";
	static constexpr const char* PATH_DLC_TEXTURES_FESTIVALS = "Assets/DLC/Textures/Festivals/";
	static constexpr const char* PATH_DLC_TEXTURES_PRODUCTS = "Assets/DLC/Textures/Products/";

	// ---- Instances, inactive: the one returned last, else a new one. Interface pieces need a parent; others
	// may stand at the top of the scene.
	static Object* create(const game::ResourceID& id, Object* parent, bool reset_transform = false);
	template<class T>
	static T* create(const game::ResourceID& id, Object* parent, bool reset_transform = false)
	{
		Object* const made = take(id, parent);
		T* const component = made ? made->get<T>().get() : nullptr;
		if (component)
			attach_to_parent(made, parent, id.IsUI(), reset_transform);
		else if (made)
			made->destroy();
		return component;
	}
	template<class T>
	static T* create(const ResourceDefinition* definition, Object* parent, bool reset_transform = false)
	{
		return definition ? create<T>(definition->ResourceID(), parent, reset_transform) : nullptr;
	}
	// Tells the nearest interface piece and the nearest widget above it.
	static void attach_to_parent(Object* object, Object* parent, bool is_ui, bool reset_transform);

	static void return_to_pool(ResourceBase* resource, bool send_to_recycling);
	static bool is_in_pool(const game::ResourceID& id); // at least one instance
	static bool is_in_pool(const ResourceDefinition* definition)
	{
		return definition && is_in_pool(definition->ResourceID());
	}
	static bool is_in_pool(const ResourceBase* resource);            // this very one
	static void preload(const game::ResourceID& id, Object* parent); // until its count is in the pool
	static void unload(const game::ResourceID& id);                  // that many of them

	// ---- Templates read on another thread, so that the first instance doesn't wait
	static bool has_template(const game::ResourceID& id);
	static Request request_template(const game::ResourceID& id); // the running one, if there is one
	static Request get_request(const game::ResourceID& id);
	static void clear_request(const game::ResourceID& id);

	// ---- Pictures. The answer is the name that texture widgets take; empty when there is no such picture.
	static std::string load_texture(const std::string& texture_path,
	                                game::AssetBundleType type = game::AssetBundleType::Invalid);
	static bool is_texture_loaded(const std::string& texture_path)
	{
		return !load_texture(texture_path).empty();
	}

private:
	static Object* take(const game::ResourceID& id, Object* parent);
};

} // namespace game
