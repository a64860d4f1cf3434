#include "game/resources/resource_manager.h"

#include "engine/content/pool.h"
#include "engine/content/templates.h"
#include "engine/core/loop.h"
#include "engine/render/look.h"
#include "framework/runtime/scene/transform_extensions.h"
#include "game/app/main.h"
#include "game/resources/asset_bundle_manager.h"

#include <map>

namespace game {

// A template or picture is known by its name alone, wherever it lies.
static std::string name_of_path(const std::string& path) { return path.substr(path.rfind('/') + 1); }

static engine::Pool& pool()
{
	static engine::Pool& s_pool = *new engine::Pool;
	return s_pool;
}

static std::map<std::string, std::shared_ptr<ResourceRequest>>& requests()
{
	static auto& s_requests = *new std::map<std::string, std::shared_ptr<ResourceRequest>>;
	return s_requests;
}

engine::SceneObject* ResourceManager::take(const game::ResourceID& id, Object* parent)
{
	if ((id.IsUI() && !parent) || !has_template(id)) return nullptr;
	Object& made =
	    pool().take(name_of_path(id.FilePath()), parent ? *parent : engine::Loop::current().root());
	if (const auto resource = made.get<ResourceBase>()) resource->m_resource_id = id;
	return &made;
}

engine::SceneObject* ResourceManager::create(const game::ResourceID& id, Object* parent, bool reset_transform)
{
	Object* const made = take(id, parent);
	attach_to_parent(made, parent, id.IsUI(), reset_transform);
	return made;
}

static void tell_nearest(std::string_view class_name, engine::SceneObject* from,
                         engine::SceneObject& attached)
{
	for (; from; from = from->parent())
		for (ResourceBase* const piece : from->get_all<ResourceBase>())
			if (piece->is_a(class_name)) return piece->on_resource_attached(attached);
}

void ResourceManager::attach_to_parent(Object* object, Object* parent, bool is_ui, bool reset_transform)
{
	if (!object) return;
	if (parent && object->parent() != parent) object->set_parent(*parent);
	if (parent && is_ui) {
		tell_nearest("UIBase", parent, *object);
		tell_nearest("WidgetBase", parent, *object);
	}
	if (reset_transform) hadrix::TransformExtensions::reset_locals(object);
}

void ResourceManager::return_to_pool(ResourceBase* resource, bool send_to_recycling)
{
	if (!resource || is_in_pool(resource)) return;
	Object& object = resource->object();
	pool().give_back(name_of_path(resource->ResourceFilePath()), object);
	if (Object* const bin = Main::RecyclingBin(); bin && send_to_recycling) object.set_parent(*bin);
}

bool ResourceManager::is_in_pool(const game::ResourceID& id)
{
	return pool().size(name_of_path(id.FilePath())) > 0;
}

bool ResourceManager::is_in_pool(const ResourceBase* resource)
{
	return resource && pool().holds(name_of_path(resource->ResourceFilePath()), resource->object());
}

void ResourceManager::preload(const game::ResourceID& id, Object* parent)
{
	if (int32_t(pool().size(name_of_path(id.FilePath()))) >= id.PreloadCount()) return;
	std::vector<ResourceBase*> instances;
	for (int32_t i = 0; i < id.PreloadCount(); ++i)
		if (ResourceBase* const instance = create<ResourceBase>(id, parent)) instances.push_back(instance);
	for (auto at = instances.rbegin(); at != instances.rend(); ++at) return_to_pool(*at, true);
}

void ResourceManager::unload(const game::ResourceID& id)
{
	for (int32_t i = 0; i < id.PreloadCount() && is_in_pool(id); ++i)
		pool().take(name_of_path(id.FilePath()), engine::Loop::current().root()).destroy();
}

bool ResourceManager::has_template(const game::ResourceID& id)
{
	return !id.FilePath().empty() && engine::Templates::exists(name_of_path(id.FilePath()));
}

ResourceManager::Request ResourceManager::request_template(const game::ResourceID& id)
{
	if (const Request running = get_request(id); running || id.FilePath().empty()) return running;
	const auto request = requests()[id.FilePath()] = std::make_shared<ResourceRequest>();
	engine::Templates::load_async(name_of_path(id.FilePath()), [request] { request->is_done = true; });
	return request;
}

ResourceManager::Request ResourceManager::get_request(const game::ResourceID& id)
{
	const auto at = requests().find(id.FilePath());
	return at == requests().end() ? nullptr : at->second;
}

void ResourceManager::clear_request(const game::ResourceID& id) { requests().erase(id.FilePath()); }

std::string ResourceManager::load_texture(const std::string& texture_path, game::AssetBundleType type)
{
	const bool is_built_in = type == game::AssetBundleType::Invalid;
	if (!is_built_in && !AssetBundleManager::is_available_on_disk(type)) return {};
	std::string name = name_of_path(texture_path);
	return engine::Look::main().find_image(name) ? name : std::string();
}

void ResourceBase::return_to_pool(bool send_to_recycling)
{
	object().set_active(false);
	ResourceManager::return_to_pool(this, send_to_recycling);
}

} // namespace game
