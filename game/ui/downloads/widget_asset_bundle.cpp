#include "game/ui/downloads/widget_asset_bundle.h"

#include "engine/ui/basic_sprite.h"
#include "framework/net/downloads/download_manager.h"
#include "framework/services/session/network_state_manager.h"
#include "game/enums/ui_source.h"
#include "game/ui/downloads/popup_asset_bundle.h"
#include "game/ui/helpers/ui_helper_counting.h"
#include "game/ui/helpers/ui_helper_labels.h"
#include "game/ui/managers/popup_manager.h"
#include "game/ui/managers/ui_manager.h"

namespace game {

using hadrix::DownloadManager;
using hadrix::NetworkStateManager;

void WidgetAssetBundle::add_listeners()
{
	WidgetBase::add_listeners();
	listen<&WidgetAssetBundle::refresh>(DownloadManager::on_bundle_deleted_event);
	listen<&WidgetAssetBundle::refresh>(DownloadManager::on_bundle_download_start_event);
	listen<&WidgetAssetBundle::refresh>(DownloadManager::on_bundle_download_succeeded_event);
	listen<&WidgetAssetBundle::refresh>(DownloadManager::on_bundle_unloaded_event);
	listen<&WidgetAssetBundle::refresh>(NetworkStateManager::OnNetworkTypeChangedEvent);
}

// ---- What it shows

void WidgetAssetBundle::populate(const Types& types)
{
	m_asset_bundle_types = types;
	show_progress(AssetBundleManager::get_download_progress(types));
	show();
}

void WidgetAssetBundle::show_progress(float progress)
{
	UIHelper::set_percent(m_label_progress, progress, /*sign=*/0);
	UIHelper::set_fill(m_progress_bar, progress, m_progress_bar_width_max);
}

void WidgetAssetBundle::show_display(const Display& display)
{
	for (const Display& each :
	     {m_display_decline, m_display_missing, m_display_no_internet, m_display_progress})
		if (each) each->set_active(each == display);
}

void WidgetAssetBundle::refresh()
{
	std::erase_if(m_asset_bundle_types, [](Types::value_type type) {
		return type == AssetBundleType::Invalid || AssetBundleManager::is_available_on_disk(type);
	});
	object().set_active(!m_asset_bundle_types.empty());
	if (m_asset_bundle_types.empty()) return;
	if (!NetworkStateManager::isConnected()) return show_display(m_display_no_internet);
	if (!AssetBundleManager::is_fetching(m_asset_bundle_types)) return show_display(m_display_missing);
	show_display(m_display_progress);
	start_progress();
}

void WidgetAssetBundle::start_progress()
{
	if (is_enabled()) start_coroutine(progress_routine(), m_coroutine_progress);
}

// Also ends when a download has failed, which brings the buttons back.
engine::Routine WidgetAssetBundle::progress_routine()
{
	co_await engine::next_frame;
	show_display(m_display_progress);
	show_progress(AssetBundleManager::get_download_progress(m_asset_bundle_types));
	while (AssetBundleManager::is_fetching(m_asset_bundle_types)) {
		co_await UIManager::WAIT_FOR_UI_REFRESH;
		show_progress(AssetBundleManager::get_download_progress(m_asset_bundle_types));
	}
	co_await UIManager::WAIT_FOR_UI_REFRESH;
	refresh();
}

// ---- Its buttons

void WidgetAssetBundle::on_confirm_click()
{
	if (!DownloadManager::Instance().IsSystemReady()) return;
	AssetBundleManager::force_download_asset_bundles(m_asset_bundle_types);
	start_progress();
}

void WidgetAssetBundle::on_decline_click() { show_display(m_display_decline); }

void WidgetAssetBundle::on_download_popup_click()
{
	if (!DownloadManager::Instance().IsSystemReady()) return;
	AssetBundleManager::force_download_asset_bundles(m_asset_bundle_types);
	on_show_popup_click();
}

void WidgetAssetBundle::on_show_popup_click()
{
	if (DownloadManager::Instance().IsSystemReady())
		PopupAssetBundle::show_for(m_asset_bundle_types, UISource::WidgetAssetBundleButton);
}

} // namespace game
