// Instantiates templates and pools the returned instances, with one pool per path.
#pragma once

#include "engine/objects/scene_object.h"
#include "game/base/manager_singleton.h"
#include "game/resources/resource_base.h"
#include "game/resources/resource_definition.h"

#include <memory>
#include <string>

namespace engine {
class TemplateAsset;
}

namespace game {

// Status of a template's background load.
struct ResourceRequest {
	bool is_done = false;                               // also set if the template does not exist
	std::shared_ptr<const engine::TemplateAsset> asset; // from a bundle; handed out once
};

// Paths below DIRECTORY_DLC exist only in content bundles; asking for one whose bundle is not on disk forces
// the download. create() returns null, without reporting an error, if the template or the requested component
// is missing.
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

	// ---- Instances. create() returns an inactive object: the most recently pooled one, or else a new one.
	// UI resources need a parent; others may be scene roots.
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
	// Also calls on_resource_attached() on the nearest UI element and the nearest widget above the object.
	static void attach_to_parent(Object* object, Object* parent, bool is_ui, bool reset_transform);

	static void return_to_pool(ResourceBase* resource, bool send_to_recycling);
	static bool is_in_pool(const game::ResourceID& id); // at least one instance
	static bool is_in_pool(const ResourceDefinition* definition)
	{
		return definition && is_in_pool(definition->ResourceID());
	}
	static bool is_in_pool(const ResourceBase* resource);            // this particular instance
	static void preload(const game::ResourceID& id, Object* parent); // fills the pool up to PreloadCount()
	static void unload(const game::ResourceID& id); // destroys up to PreloadCount() pooled instances

	// ---- Background loading of templates, so that the first create() does not block
	static bool has_template(const game::ResourceID& id);        // loads its bundle, if it has one
	static Request request_template(const game::ResourceID& id); // reuses a request that is in progress
	static Request get_request(const game::ResourceID& id);
	static void clear_request(const game::ResourceID& id);

	// ---- Textures. Returns the name to give a texture widget, or an empty string if there is no such
	// texture.
	static std::string load_texture(const std::string& texture_path,
	                                game::AssetBundleType type = game::AssetBundleType::Invalid);
	static bool is_texture_loaded(const std::string& texture_path)
	{
		return !load_texture(texture_path).empty();
	}

private:
	using BundledTemplate = std::shared_ptr<const engine::TemplateAsset>;
	static BundledTemplate load_from_asset_bundle(const game::ResourceID& id);
	static Object* take(const game::ResourceID& id, Object* parent);
};

} // namespace game
