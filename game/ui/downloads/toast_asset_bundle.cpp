#include "game/ui/downloads/toast_asset_bundle.h"

#include "framework/net/downloads/download_manager.h"
#include "game/app/main.h"
#include "game/enums/ui_source.h"
#include "game/ui/downloads/popup_asset_bundle.h"

namespace game {

using hadrix::DownloadManager;

bool ToastAssetBundle::is_relevant()
{
	if (m_remaining_wait > 0) return true;
	if (!DownloadManager::Instance().IsSystemReady() || DownloadManager::Instance().IsBusy()) return false;
	if (Main::CurrentTime() - m_time_query > SECONDS_PER_QUERY) {
		m_time_query = Main::CurrentTime();
		AssetBundleManager::check_asset_bundles();
	}
	return AssetBundleManager::IsWaitingForAssetBundle();
}

void ToastAssetBundle::on_click()
{
	ToastBase::on_click();
	AssetBundleManager::check_asset_bundles();
	const AssetBundleManager::Types missing = AssetBundleManager::get_missing_asset_bundles();
	if (!missing.empty()) PopupAssetBundle::show_for(missing, UISource::ToastAssetBundle);
}

void ToastAssetBundle::add_listeners()
{
	ToastBase::add_listeners();
	listen<&ToastAssetBundle::on_bundle_loaded_listener>(DownloadManager::on_bundle_load_succeeded_event);
}

void ToastAssetBundle::on_bundle_loaded_listener()
{
	if (!is_relevant()) WidgetBase::dismiss();
}

} // namespace game
