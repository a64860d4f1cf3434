#include "game/ui/downloads/popup_asset_bundle.h"

#include "framework/net/downloads/download_manager.h"
#include "game/enums/ui_source.h"
#include "game/ui/downloads/widget_asset_bundle.h"
#include "game/ui/managers/popup_manager.h"

namespace game {

using hadrix::DownloadManager;

void PopupAssetBundle::show_for(const Types& types, UISource source)
{
	PopupManager::show<PopupAssetBundle>({Arguments(types.begin(), types.end()), source});
}

bool PopupAssetBundle::show_if_pending(UISource source)
{
	if (!IsPending() || !DownloadManager::Instance().IsSystemReady() || DownloadManager::Instance().IsBusy())
		return false;
	AssetBundleManager::check_asset_bundles();
	const Types missing = AssetBundleManager::get_missing_asset_bundles();
	IsPending() = false;
	// Bundles that are only outdated are still usable, and are updated without asking.
	if (missing.empty() || AssetBundleManager::is_available_on_disk(missing)) return false;
	show_for(missing, source);
	return true;
}

// Returns the bundle types of the first list among the arguments, or nullopt if there is no list.
static std::optional<AssetBundleManager::Types> find_types(const Arguments& arguments)
{
	for (const engine::Value& argument : arguments) {
		const Arguments* const list = argument.get_if<Arguments>();
		if (!list) continue;
		AssetBundleManager::Types types;
		for (const engine::Value& entry : *list)
			if (const auto type = entry.get_if_enum<AssetBundleType>()) types.push_back(*type);
		if (types.size() == list->size()) return types;
		if (const auto nested = find_types(*list)) return nested;
	}
	return {};
}

void PopupAssetBundle::show(const Arguments& arguments)
{
	Type type = AssetBundleType::Invalid;
	for (const engine::Value& argument : arguments)
		if (type == AssetBundleType::Invalid) type = argument.get_if_enum<Type>().value_or(type);
	invoke_show(type, find_types(arguments), arguments);
}

void PopupAssetBundle::invoke_show(Type type, const std::optional<Types>& types, const Arguments& arguments)
{
	if (type != AssetBundleType::Invalid) {
		m_asset_bundle_types = {type};
	} else if (types) {
		m_asset_bundle_types = *types;
	} else {
		AssetBundleManager::check_asset_bundles();
		m_asset_bundle_types = AssetBundleManager::get_missing_asset_bundles();
	}
	PopupBase::show(arguments);
}

void PopupAssetBundle::on_show_start()
{
	PopupBase::on_show_start();
	if (m_asset_bundle_types.empty())
		dismiss(UISource::InvalidState);
	else if (m_widget_asset_bundle)
		m_widget_asset_bundle->populate(m_asset_bundle_types);
}

void PopupAssetBundle::add_listeners()
{
	PopupBase::add_listeners();
	listen<&PopupAssetBundle::dismiss_if_downloaded>(DownloadManager::on_bundle_download_succeeded_event);
}

// A download can end before this popup listens, or while another popup covers it.
void PopupAssetBundle::refresh()
{
	PopupBase::refresh();
	dismiss_if_downloaded();
}

void PopupAssetBundle::dismiss_if_downloaded()
{
	if (AssetBundleManager::is_available_on_disk(m_asset_bundle_types))
		dismiss(UISource::PopupAssetBundleDownloadComplete);
}

} // namespace game
