/*
 * Creates scene objects from templates and recycles them through pools keyed by file name. An
 * instance waiting in the pool is reused first; otherwise the template comes from an asset bundle
 * or, failing that, from the built-in ones. take() obtains the object and stamps it with its id,
 * and attach_to_parent() then places it and tells the UI pieces above it. return_to_pool() depends
 * on that id to find the right pool. Asynchronous template requests live in a map keyed by path
 * until clear_request() is called.
 */
#include "game/resources/resource_manager.h"

#include "engine/content/pool.h"
#include "engine/content/templates.h"
#include "engine/core/loop.h"
#include "engine/render/look.h"
#include "engine/ui/widget.h"
#include "framework/net/downloads/download_manager.h"
#include "framework/runtime/scene/transform_extensions.h"
#include "game/app/main.h"
#include "game/resources/asset_bundle_manager.h"

#include <map>
#include <utility>

namespace game {

using engine::TemplateAsset;
using hadrix::DownloadManager;

// Templates and pictures are found by file name alone, regardless of the folder.
static std::string name_of_path(const std::string& path) { return path.substr(path.rfind('/') + 1); }

// Allocated once and never deleted, so that it stays usable while other statics are destroyed at
// exit.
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

static bool is_built_in(const std::string& path) { return !path.starts_with(ResourceManager::DIRECTORY_DLC); }

static bool has_built_in_template(const std::string& path)
{
	return !path.empty() && is_built_in(path) && engine::Templates::exists(name_of_path(path));
}

static std::string asset_name(const ResourceID& id) { return id.FilePath() + id.FileExtension(); }

// For an id that loads asynchronously, returns null until the request is done, and then the template once.
ResourceManager::BundledTemplate ResourceManager::load_from_asset_bundle(const game::ResourceID& id)
{
	const auto bundle = AssetBundleManager::get_asset_bundle(id.AssetBundleType());
	// Without a bundle even an asynchronous id takes this branch, so this method records no
	// request before the bundle is on disk.
	if (!bundle || !id.IsLoadedAsync())
		return DownloadManager::load_asset<TemplateAsset>(bundle, asset_name(id));
	if (!request_template(id)) return nullptr;
	// request_template() returns null just for an empty path, so at() finds the entry. The entry
	// stays in the map with its asset taken, so later calls return null until clear_request()
	// allows a new load.
	const BundledTemplate asset = std::exchange(requests().at(id.FilePath())->asset, nullptr);
	return asset && !asset->is_released() ? asset : nullptr;
}

engine::SceneObject* ResourceManager::take(const game::ResourceID& id, Object* parent)
{
	if (id.IsUI() && !parent) return nullptr;
	BundledTemplate bundled;
	// A pooled instance needs no template, so its bundle is neither loaded nor forced to download.
	if (!is_in_pool(id)) {
		bundled = load_from_asset_bundle(id);
		if (!bundled && !has_built_in_template(id.FilePath())) return nullptr;
	}
	const std::string name = name_of_path(id.FilePath());
	Object& into = parent ? *parent : engine::Loop::current().root();
	Object& made = bundled ? pool().take(name, into, [&]() -> Object& { return bundled->instantiate(into); })
	                       : pool().take(name, into);
	// Set on every take, because pools go by file name alone and a reused instance may have come
	// from an id with another folder.
	if (const auto resource = made.get<ResourceBase>()) resource->m_resource_id = id;
	if (const auto widget = made.get<engine::UIWidget>()) widget->place_anew();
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
	// The search starts at the given object and stops at the first match, so pieces further up are
	// not told.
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
	// An object that is returned twice must not enter its pool twice, or two callers could later
	// be given the same object.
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
	// Instances are held until all are made, because returning one at once would let the next
	// create() reuse it. With a count of 3 and 1 in the pool, that one is taken, 2 are made, and 3
	// go back.
	std::vector<ResourceBase*> instances;
	for (int32_t i = 0; i < id.PreloadCount(); ++i)
		if (ResourceBase* const instance = create<ResourceBase>(id, parent)) instances.push_back(instance);
	for (auto at = instances.rbegin(); at != instances.rend(); ++at) return_to_pool(*at, true);
}

void ResourceManager::unload(const game::ResourceID& id)
{
	// A count of 3 with 5 in the pool leaves 2; the second condition ends the loop early once the
	// pool is empty.
	for (int32_t i = 0; i < id.PreloadCount() && is_in_pool(id); ++i)
		pool().take(name_of_path(id.FilePath()), engine::Loop::current().root()).destroy();
}

bool ResourceManager::has_template(const game::ResourceID& id)
{
	// This is more than a query: a known bundle that is not on disk is forced to download.
	const auto bundle = AssetBundleManager::get_asset_bundle(id.AssetBundleType());
	return DownloadManager::load_asset<TemplateAsset>(bundle, asset_name(id)) ||
	       has_built_in_template(id.FilePath());
}

ResourceManager::Request ResourceManager::request_template(const game::ResourceID& id)
{
	if (const Request running = get_request(id); running || id.FilePath().empty()) return running;
	// The callbacks hold their own pointer, so a request that clear_request() drops while it runs
	// can still be completed.
	const auto request = requests()[id.FilePath()] = std::make_shared<ResourceRequest>();
	if (const auto bundle = AssetBundleManager::get_asset_bundle(id.AssetBundleType()))
		DownloadManager::Instance().load_asset_async<TemplateAsset>(
		    bundle, asset_name(id), [request](const std::string&, const std::string&, BundledTemplate asset) {
			    *request = {true, std::move(asset)};
		    });
	else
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
	static auto& s_textures =
	    *new std::map<std::string, std::shared_ptr<const engine::TextureAsset>>; // from bundles
	// A cached texture may have been released when its bundle was unloaded with its objects; it
	// then has to be loaded again under the same key.
	if (const auto at = s_textures.find(texture_path); at != s_textures.end() && !at->second->is_released())
		return at->second->image_name();
	if (type == game::AssetBundleType::Invalid) {
		const std::string name = name_of_path(texture_path);
		return is_built_in(texture_path) && engine::Look::main().find_image(name) ? name : std::string();
	}
	const auto texture = DownloadManager::load_asset<engine::TextureAsset>(
	    AssetBundleManager::get_asset_bundle(type), texture_path + game::ResourceID::FILE_EXTENSION_PNG);
	if (!texture) return {};
	s_textures[texture_path] = texture;
	return texture->image_name();
}

void ResourceBase::return_to_pool(bool send_to_recycling)
{
	object().set_active(false);
	ResourceManager::return_to_pool(this, send_to_recycling);
}

} // namespace game
