#include "game/ui/downloads/popup_asset_bundle.h"

#include "framework/net/download_manager.h"
#include "game/ui/downloads/widget_asset_bundle.h"
#include "game/ui/managers/popup_manager.h"

#include <utility>

namespace game {

using hadrix::DownloadManager;

void PopupAssetBundle::show_for(const Types& types, UISource source)
{
	PopupManager::show<PopupAssetBundle>({Arguments(types.begin(), types.end()), source});
}

bool PopupAssetBundle::show_if_pending(UISource source)
{
	bool& is_pending = PendingPopups::flag(CLASS_NAME);
	if (!is_pending || !DownloadManager::IsSystemReady() || DownloadManager::IsBusy()) return false;
	is_pending = false;
	AssetBundleManager::check_asset_bundles();
	const Types missing = AssetBundleManager::get_missing_asset_bundles();
	if (!missing.empty()) show_for(missing, source);
	return !missing.empty();
}

static void append_types(const Arguments& arguments, AssetBundleManager::Types& types)
{
	for (const engine::Value& argument : arguments) {
		if (const Arguments* const nested = argument.get_if<Arguments>()) append_types(*nested, types);
		if (const auto type = argument.get_if_enum<AssetBundleType>()) types.push_back(*type);
	}
}

void PopupAssetBundle::show(const Arguments& arguments)
{
	m_asset_bundle_types.clear();
	append_types(arguments, m_asset_bundle_types);
	if (m_asset_bundle_types.empty()) {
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
	listen<&PopupAssetBundle::on_bundle_download_succeeded_listener>(
	    DownloadManager::on_bundle_download_succeeded_event);
}

void PopupAssetBundle::on_bundle_download_succeeded_listener(const std::string&)
{
	if (AssetBundleManager::is_available_on_disk(m_asset_bundle_types))
		dismiss(UISource::PopupAssetBundleDownloadComplete);
}

} // namespace game
