#include "game/events/festival/ui/screen_festival_launcher.h"

#include "engine/ui/label.h"
#include "game/enums/ui_source.h"
#include "game/events/festival/product_festival_reward_bundle.h"
#include "game/events/festival/ui/festival_ui_helper.h"
#include "game/events/festival/ui/screen_festival_info.h"
#include "game/events/festival/ui/screen_festival_objectives.h"
#include "game/events/festival/ui/widget_currency_festival.h"
#include "game/events/festival/ui/widget_festival_display.h"
#include "game/events/festival/ui/widget_product_festival_reward_bundle.h"
#include "game/habitat_ui/collection/widget_animal_info.h"
#include "game/rewards/ui/screen_rewards.h"
#include "game/shop/product_manager.h"
#include "game/shop/ui/screen/screen_shop.h"
#include "game/ui/downloads/widget_asset_bundle.h"
#include "game/ui/helpers/ui_helper_displays.h"
#include "game/ui/helpers/ui_helper_lists.h"
#include "game/ui/managers/popup_manager.h"
#include "game/ui/managers/screen_manager.h"

namespace game {

using UIHelper::set_displayed;

void ScreenFestivalLauncher::on_show_start()
{
	ScreenBase::on_show_start();
	refresh_displays();
	if (m_widget_asset_bundle)
		m_widget_asset_bundle->populate(AssetBundleManager::get_missing_asset_bundles());
	show_featured_animal(m_widgets_animal_info);
	UIHelper::populate(m_widgets_festival_display);
	UIHelper::populate_each(m_widgets_product, ProductManager::get<ProductFestivalRewardBundle>());
}

void ScreenFestivalLauncher::refresh()
{
	ScreenBase::refresh();
	refresh_displays();
	start_festival_timer(*this, Label(QuibHelper::get_active<engine::UILabel>(m_labels_timer)));
	UIHelper::set_loc(m_label_title, FestivalManager::get_loc_key(LocKeyType::Title));
	UIHelper::set_loc(m_labels_mechanic, FestivalManager::get_loc_key(LocKeyType::Mechanic));
}

void ScreenFestivalLauncher::refresh_displays()
{
	const FeatureState state = FestivalManager::FeatureState();
	const bool is_waiting = FestivalManager::IsWaitingForAssetBundle();
	set_displayed(m_display_asset_bundle, is_waiting);
	set_displayed(m_display_festival_active, state == FeatureState::Active);
	set_displayed(m_display_festival_concluding, state == FeatureState::Concluding);
	set_displayed(m_display_festival_preview, state == FeatureState::Preview);
	set_displayed(m_display_festival_invalid, state == FeatureState::Invalid && !is_waiting);
	set_displayed(m_display_video_available, false);
}

WidgetCurrencyFestival* ScreenFestivalLauncher::WidgetCurrencyFestival() const
{
	return QuibHelper::get_active<game::WidgetCurrencyFestival>(m_widgets_currency_festival);
}

double ScreenFestivalLauncher::get_timer_seconds(Label) { return FestivalManager::SecondsCountdown(); }

void ScreenFestivalLauncher::add_listeners()
{
	ScreenBase::add_listeners();
	listen<&ScreenFestivalLauncher::on_festival_state_changed_listener>(
	    FestivalManager::on_festival_state_changed_event);
	listen<&ScreenFestivalLauncher::on_festival_ended_listener>(FestivalManager::on_festival_ended_event);
	listen<&ScreenFestivalLauncher::refresh>(
	    ProductFestivalRewardBundle::on_product_festival_reward_bundle_purchased_event);
}

// The popups above this page offer its crates, or gems for them, and would still sell those of the old
// festival.
void ScreenFestivalLauncher::on_festival_state_changed_listener()
{
	PopupManager::dismiss_all();
	dismiss(UISource::ScreenFestivalLauncherFestivalStateChanged);
}

// A festival that ends with no reward left to claim does not raise the state-changed event. This page stays
// open and says that it is over.
void ScreenFestivalLauncher::on_festival_ended_listener()
{
	PopupManager::dismiss_all();
	refresh();
}

// ---- Taps

void ScreenFestivalLauncher::on_currency_festival_click()
{
	ScreenManager::show<ScreenShop>({UISource::ScreenFestivalLauncherButtonCurrencyFestival});
}

void ScreenFestivalLauncher::on_info_click()
{
	ScreenManager::show<ScreenFestivalInfo>({UISource::ScreenFestivalLauncherButtonInfo});
}

void ScreenFestivalLauncher::on_objectives_click()
{
	ScreenManager::show<ScreenFestivalObjectives>({UISource::ScreenFestivalLauncherButtonObjectives});
}

void ScreenFestivalLauncher::on_reward_bundles_click()
{
	ScreenManager::show<ScreenShop>({UISource::ScreenFestivalLauncherButtonRewardBundles});
}

void ScreenFestivalLauncher::on_rewards_click()
{
	dismiss(UISource::ScreenFestivalLauncherButtonRewards);
	ScreenManager::show<ScreenRewards>({UISource::ScreenFestivalLauncherButtonRewards});
}

} // namespace game
