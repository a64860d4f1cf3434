/*
 * Chooses which content bundles to fetch, by acquired habitat or player level, and hands them to
 * the download manager. Events such as a ready system, a new level, a new habitat or a changed
 * network lead to automatic downloads of what is missing. A forced download goes ahead at once if
 * the current manifest will do; otherwise its type waits in a pending list until a new manifest
 * arrives. A failure removes the type from that list and makes the next forced download start with
 * a manifest. Asking for a bundle that is not on disk is itself a forced download.
 */
#include "game/resources/asset_bundle_manager.h"

#include "framework/net/downloads/download_manager.h"
#include "framework/net/downloads/preinstalled_bundles.h"
#include "framework/services/session/network_state_manager.h"
#include "framework/services/variables/ab_variables.h"
#include "game/animals/habitats/habitat_manager.h"
#include "game/economy/player/player_manager.h"

#include <algorithm>
#include <iterator>
#include <limits>
#include <utility>

namespace game {

using hadrix::DownloadManager;
using hadrix::NetworkStateManager;
using NetworkType = hadrix::DeviceUtilities::NetworkType;

// Parallel to BUNDLES: a pointer from find() minus BUNDLES gives the index, such as 3 for
// Festivals_00. An entry left at 0 is met by any level from 0 up, and habitat bundles never read
// theirs.
static int32_t s_level_requirements[std::size(AssetBundleManager::BUNDLES)] = {};

static DownloadManager& downloads() { return DownloadManager::Instance(); }

const AssetBundleManager::Bundle* AssetBundleManager::find(Type type)
{
	const auto at = std::ranges::find(BUNDLES, type, &Bundle::type);
	return at == std::end(BUNDLES) ? nullptr : at;
}

AssetBundleType AssetBundleManager::get_asset_bundle_type(std::string_view path)
{
	const auto at = std::ranges::find_if(BUNDLES, [&](const Bundle& b) { return path.starts_with(b.path); });
	return at == std::end(BUNDLES) ? Type::Invalid : at->type;
}

void AssetBundleManager::setup()
{
	// Listeners and levels come before initialize(), because the ready event starts automatic
	// downloads, which compare the player's level with these requirements.
	add_listeners();
	set_player_level_requirement(Type::Festivals_00, hadrix::ABVariables::FESTIVAL_PLAYER_LEVEL_REQUIREMENT);
	set_player_level_requirement(Type::ProductPack_00,
	                             hadrix::ABVariables::SHOP_PACKS_PLAYER_LEVEL_REQUIREMENT);
	hadrix::PreinstalledBundles::copy_to_cache();
	downloads().initialize(/*purge_cached_bundles=*/false);
}

// ---- Listeners

static void on_system_init_failed_listener() { DownloadManager::set_IsForceManifest(true); }

static void on_habitat_acquired_listener()
{
	AssetBundleManager::check_asset_bundles();
	AssetBundleManager::auto_download_asset_bundles();
}

static void on_network_type_changed_listener(NetworkType, NetworkType type)
{
	if (type != NetworkType::Invalid) AssetBundleManager::auto_download_asset_bundles();
}

void AssetBundleManager::add_listeners()
{
	constexpr auto ON_DOWNLOAD_FAILED =
	    +[](const std::string& id, DownloadManager::ErrorStatus) { on_bundle_failed_listener(id); };
	listen<ON_DOWNLOAD_FAILED>(DownloadManager::on_bundle_download_failed_event);
	listen<&remove_pending>(DownloadManager::on_bundle_download_succeeded_event);
	listen<&on_bundle_failed_listener>(DownloadManager::on_bundle_load_failed_event);
	listen<&on_new_manifest_downloaded_listener>(DownloadManager::on_new_manifest_downloaded_event);
	listen<&on_system_init_failed_listener>(DownloadManager::on_system_init_failed_event);
	listen<&auto_download_asset_bundles>(DownloadManager::on_system_ready_event);
	listen<&on_habitat_acquired_listener>(HabitatManager::on_habitat_acquired_event);
	listen<&on_network_type_changed_listener>(NetworkStateManager::OnNetworkTypeChangedEvent);
	listen<&auto_download_asset_bundles>(PlayerManager::on_player_level_changed_event);
}

void AssetBundleManager::remove_pending(const std::string& id)
{
	// find() cannot return null here, because force_download_asset_bundle() checks a type before
	// it is made pending.
	std::erase_if(s_pending_asset_bundle_types, [&](Type type) { return find(type)->id == id; });
}

// The manifest may be out of date, so the next forced download fetches a new one first.
void AssetBundleManager::on_bundle_failed_listener(const std::string& id)
{
	DownloadManager::set_IsForceManifest(true);
	remove_pending(id);
}

// A bundle that the new manifest lacks stays pending. Forcing it again would download manifests forever.
void AssetBundleManager::on_new_manifest_downloaded_listener()
{
	// The list is emptied first because force_download_asset_bundle() ignores a type that is
	// already pending; otherwise nothing would start here.
	for (const Type type : std::exchange(s_pending_asset_bundle_types, {})) {
		if (is_in_manifest(type))
			force_download_asset_bundle(type);
		else
			s_pending_asset_bundle_types.push_back(type);
	}
}

// ---- Unlocking

bool AssetBundleManager::is_ready_for_download(Type type)
{
	const Bundle* const bundle = find(type);
	if (!bundle) return false;
	// A habitat bundle ignores the player's level: Animals_01 waits for habitat 5 however high the
	// level is.
	if (bundle->habitat_index >= 0)
		return s_is_habitat_acquired_or_full && s_is_habitat_acquired_or_full(bundle->habitat_index);
	return PlayerManager::Level() >= s_level_requirements[bundle - BUNDLES];
}

void AssetBundleManager::set_player_level_requirement(Type type, int32_t level)
{
	if (const Bundle* const bundle = find(type); bundle && level >= 0)
		s_level_requirements[bundle - BUNDLES] = level;
}

void AssetBundleManager::set_player_level_requirement(const Types& types, int32_t level)
{
	for (const Type type : types) set_player_level_requirement(type, level);
}

// ---- Availability

bool AssetBundleManager::is_in_manifest(Type type)
{
	const Bundle* const bundle = find(type);
	return bundle && downloads().get_bundle_size_in_bytes(bundle->id) > 0;
}

bool AssetBundleManager::is_available_on_disk(Type type)
{
	const Bundle* const bundle = find(type);
	return bundle && downloads().is_bundle_downloaded(bundle->id);
}

bool AssetBundleManager::is_available_on_disk(const Types& types)
{
	return !types.empty() && std::ranges::all_of(types, [](Type t) { return is_available_on_disk(t); });
}

AssetBundleManager::Types AssetBundleManager::get_missing_asset_bundles()
{
	Types missing;
	// An outdated bundle on disk is fetched even while it is locked. Animals_02 without a copy on
	// disk has to wait for habitat 10.
	for (const Bundle& bundle : BUNDLES)
		if (downloads().has_new_version(bundle.id) &&
		    (is_available_on_disk(bundle.type) || is_ready_for_download(bundle.type)))
			missing.push_back(bundle.type);
	return missing;
}

bool AssetBundleManager::IsWaitingForAssetBundle()
{
	return std::ranges::any_of(s_users, [](const User& u) { return u.is_waiting && u.is_waiting(); });
}

void AssetBundleManager::check_asset_bundles()
{
	for (const User& user : s_users)
		if (user.check_asset_bundles) user.check_asset_bundles();
}

// ---- Downloading

// An outdated bundle stays usable until its new version has arrived.
void AssetBundleManager::download_again(Type type, bool auto_load)
{
	// Callers pass types that are in BUNDLES, so the result of find() is used unchecked.
	const char* const id = find(type)->id;
	if (!downloads().has_new_version(id)) delete_asset_bundle(type);
	downloads().download_bundle(id, /*wifi_only=*/false, /*auto_resume=*/true, auto_load, RETRY_COUNT);
}

void AssetBundleManager::auto_download_asset_bundles()
{
	if (!NetworkStateManager::isConnected()) return;
	for (const Type type : get_missing_asset_bundles()) download_again(type, /*auto_load=*/false);
}

void AssetBundleManager::force_download_asset_bundle(Type type)
{
	Types& pending = s_pending_asset_bundle_types;
	if (!find(type) || std::ranges::count(pending, type) > 0 || !downloads().IsSystemReady()) return;
	if (!DownloadManager::IsForceManifest() && is_in_manifest(type))
		return download_again(type, /*auto_load=*/true);
	// Queued before the request, so that on_new_manifest_downloaded_listener() finds the type
	// however soon the manifest arrives.
	pending.push_back(type);
	downloads().force_download_server_manifest();
}

void AssetBundleManager::force_download_asset_bundles(Types types)
{
	// Taken before the loop, which adds to the pending list itself; a type that starts waiting
	// there has just asked for its manifest.
	const bool is_waiting = is_any_pending(types);
	for (const Type type : types) force_download_asset_bundle(type);
	if (is_waiting) downloads().download_server_manifest(); // does nothing while a check is running
}

bool AssetBundleManager::is_any_pending(const Types& types)
{
	return std::ranges::any_of(
	    types, [](Type type) { return std::ranges::count(s_pending_asset_bundle_types, type) > 0; });
}

bool AssetBundleManager::is_fetching(const Types& types)
{
	return get_download_progress(types) > 0 || (is_any_pending(types) && downloads().IsDownloadingManifest());
}

float AssetBundleManager::get_download_progress(Type type)
{
	const Bundle* const bundle = find(type);
	if (!bundle || !downloads().is_bundle_download_active_or_queued(bundle->id)) return 0;
	// A queued download may still report 0. The smallest positive float keeps it apart from a
	// bundle that is not downloading, which is_fetching() relies on.
	return std::max(downloads().get_download_progress(bundle->id), std::numeric_limits<float>::denorm_min());
}

float AssetBundleManager::get_download_progress(const Types& types)
{
	// A bundle that is not downloading counts as 0: with one at 0.5 and one finished, the mean is
	// 0.25. An empty list leaves the sum at 0, so nothing is divided by its size.
	float sum = 0;
	for (const Type type : types) sum += get_download_progress(type);
	// Dividing the smallest float gives 0, which would read as "not downloading".
	return sum > 0 ? std::max(sum / float(types.size()), std::numeric_limits<float>::denorm_min()) : 0;
}

// ---- Loading and deleting

void AssetBundleManager::load_cached_bundles()
{
	if (std::exchange(s_is_cache_loaded, true)) return;
	for (const std::string& id : downloads().get_cached_bundle_ids()) downloads().load_bundle_async(id);
}

std::shared_ptr<engine::AssetBundle> AssetBundleManager::get_asset_bundle(Type type)
{
	// Type::Invalid ends with null and no download, because find() knows no bundle for it.
	if (is_available_on_disk(type)) return downloads().load_bundle(find(type)->id);
	force_download_asset_bundle(type);
	return nullptr;
}

void AssetBundleManager::delete_asset_bundle(Type type)
{
	const Bundle* const bundle = find(type);
	if (!bundle) return;
	// The bundle is unloaded before its file is deleted, and the objects loaded from it go too, so
	// holders of a template or texture must test is_released() before use.
	if (downloads().is_bundle_loaded(bundle->id))
		downloads().unload_bundle(bundle->id, /*unload_all_loaded_objects=*/true);
	downloads().delete_bundle(bundle->id);
}

} // namespace game
