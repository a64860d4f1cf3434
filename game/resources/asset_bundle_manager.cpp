#include "game/resources/asset_bundle_manager.h"

#include "framework/net/download_manager.h"
#include "framework/services/variables/ab_variables.h"
#include "game/economy/player/player_manager.h"

#include <algorithm>
#include <iterator>

namespace game {

using hadrix::DownloadManager;

static int32_t s_level_requirements[std::size(AssetBundleManager::BUNDLES)] = {};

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
	set_player_level_requirement(Type::Festivals_00, hadrix::ABVariables::FESTIVAL_PLAYER_LEVEL_REQUIREMENT);
	set_player_level_requirement(Type::ProductPack_00,
	                             hadrix::ABVariables::SHOP_PACKS_PLAYER_LEVEL_REQUIREMENT);
}

bool AssetBundleManager::is_ready_for_download(Type type)
{
	const Bundle* const bundle = find(type);
	if (!bundle) return false;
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

bool AssetBundleManager::is_available_on_disk(Type type)
{
	const Bundle* const bundle = find(type);
	return bundle && DownloadManager::is_bundle_downloaded(bundle->id);
}

AssetBundleManager::Types AssetBundleManager::get_missing_asset_bundles()
{
	Types missing;
	for (const Bundle& bundle : BUNDLES)
		if (!is_available_on_disk(bundle.type) && is_ready_for_download(bundle.type))
			missing.push_back(bundle.type);
	return missing;
}

float AssetBundleManager::get_download_progress(Type type)
{
	const Bundle* const bundle = find(type);
	return bundle && !is_available_on_disk(type) ? DownloadManager::get_download_progress(bundle->id) : 0;
}

float AssetBundleManager::get_download_progress(const Types& types)
{
	float sum = 0;
	for (const Type type : types) sum += get_download_progress(type);
	return types.empty() ? 0 : sum / float(types.size());
}

void AssetBundleManager::force_download_asset_bundles(const Types& types)
{
	for (const Type type : types)
		if (const Bundle* const bundle = find(type); bundle && !is_available_on_disk(type))
			DownloadManager::on_bundle_download_start_event(bundle->id);
}

bool AssetBundleManager::is_available_on_disk(const Types& types)
{
	return !types.empty() && std::ranges::all_of(types, [](Type t) { return is_available_on_disk(t); });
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

} // namespace game
