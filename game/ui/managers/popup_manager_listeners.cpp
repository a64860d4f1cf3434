// The events that mark popups as pending or queue the pending ones.
#include "framework/net/downloads/download_manager.h"
#include "framework/services/variables/ab_variables.h"
#include "game/ads/incentivize_manager.h"
#include "game/ads/ui/popup_offerwall.h"
#include "game/ads/ui/popup_video_event_state.h"
#include "game/ads/video_event_manager.h"
#include "game/app/main.h"
#include "game/cloud/cloud_patch_handler.h"
#include "game/cloud/cloud_save_handler.h"
#include "game/cloud/ui/popup_cloud_save_restore_complete.h"
#include "game/economy/player/player_manager.h"
#include "game/economy/profit/profit_info.h"
#include "game/economy/ui/popup_welcome_back.h"
#include "game/enums/ui_source.h"
#include "game/events/festival/festival_manager.h"
#include "game/events/festival/ui/popup_festival_state.h"
#include "game/events/tournament/tournament_manager.h"
#include "game/events/tournament/ui/popup_tournament_state.h"
#include "game/habitat_ui/habitat/screen_habitat.h"
#include "game/hud/screens/popup_new_content.h"
#include "game/hud/screens/popup_version_available.h"
#include "game/hud/screens/popup_version_updated.h"
#include "game/hud/screens/screen_map.h"
#include "game/hud/toasts/toast_base.h"
#include "game/resources/asset_bundle_manager.h"
#include "game/rewards/daily/daily_reward_manager.h"
#include "game/rewards/daily/popup_daily_reward.h"
#include "game/rules/source_rules.h"
#include "game/save/save_system.h"
#include "game/shop/products/real_money/product_coupon.h"
#include "game/shop/ui/popups/popup_product_coupon.h"
#include "game/ui/base/popup_base.h"
#include "game/ui/base/screen_base.h"
#include "game/ui/downloads/popup_asset_bundle.h"
#include "game/ui/managers/pending_popups.h"
#include "game/ui/managers/popup_manager.h"

namespace game {

using hadrix::DownloadManager;

static void queue(UISource source) { PopupManager::queue_pending_popups(source, 0.1); }

static void set_pending(std::string_view class_name, bool is_pending = true)
{
	PendingPopups::flag(class_name) = is_pending;
}

template<UISource SOURCE> static void queue_from() { queue(SOURCE); }

static void mark_festival_state()
{
	const FeatureState state = FestivalManager::FeatureState();
	PopupFestivalState::set_IsPending(state == FeatureState::Preview || state == FeatureState::Active ||
	                                  state == FeatureState::Concluding);
}

static void on_cloud_save_load_complete_listener()
{
	PopupManager::show<PopupCloudSaveRestoreComplete>({UISource::PopupManagerCloudSaveLoad});
}

static void on_bundle_download_failed_listener(const std::string&, DownloadManager::ErrorStatus)
{
	set_pending(PopupAssetBundle::CLASS_NAME);
}

static void on_festival_state_changed_listener()
{
	mark_festival_state();
	queue(UISource::PopupManagerFestivalStateChanged);
}

static void on_points_changed_listener(IncentType type)
{
	if (hadrix::ABVariables::OFFERWALL_QUEUE_POPUP_OFFERWALL_POINTS && IncentivizeManager::has_points(type) &&
	    EnumHelper::is_offerwall(type))
		PopupOfferwall::set_pending(type, PopupOfferwall::State::Points);
}

static void on_product_coupon_start_listener() { set_pending(PopupProductCoupon::CLASS_NAME); }

static void on_save_system_load_started_listener()
{
	PopupOfferwall::clear_pending();
	PopupManager::dismiss_all();
}

static void on_tournament_enrolled_listener()
{
	set_pending(PopupTournamentState::CLASS_NAME);
	queue(UISource::PopupManagerTournamentEnrolled);
}

static void on_tournament_state_changed_listener()
{
	const FeatureState state = TournamentManager::FeatureState();
	if (state == FeatureState::Preview)
		set_pending(PopupTournamentState::CLASS_NAME);
	else if (state == FeatureState::Scoring || state == FeatureState::Concluding)
		set_pending(PopupTournamentState::CLASS_NAME, TournamentManager::IsEnrolled());
	queue(UISource::PopupManagerTournamentStateChanged);
}

static void on_video_event_state_changed_listener()
{
	if (VideoEventManager::FeatureState() == FeatureState::Active)
		set_pending(PopupVideoEventState::CLASS_NAME);
	queue(UISource::PopupManagerVideoEventStateChanged);
}

void PopupManager::on_profit_info_tick_listener(ProfitInfo* info)
{
	if (!info || Main::IsFirstSession() || info->OfflineSeconds() <= 0 || !info->IsFirstTick()) return;
	if (info->TimeEventSent() > 0 && info->SecondsSinceEvent() < SECONDS_THRESHOLD_FIRST_TICK) return;
	set_pending(PopupAssetBundle::CLASS_NAME, AssetBundleManager::IsWaitingForAssetBundle());
	set_pending(PopupDailyReward::CLASS_NAME, DailyRewardManager::IsAvailable());
	mark_festival_state();
	set_pending(PopupNewContent::CLASS_NAME);
	set_pending(PopupVersionAvailable::CLASS_NAME);
	set_pending(PopupVersionUpdated::CLASS_NAME);
	set_pending(PopupVideoEventState::CLASS_NAME, VideoEventManager::FeatureState() == FeatureState::Active);
	set_pending(PopupWelcomeBack::CLASS_NAME);
	queue(UISource::PopupManagerProfitFirstTick);
}

void PopupManager::add_listeners()
{
	listen<&queue_from<UISource::PopupManagerCloudPatch>>(CloudPatchHandler::on_cloud_patch_available_event);
	listen<&queue_from<UISource::PopupManagerCloudSaveAvailable>>(
	    CloudSaveHandler::on_cloud_save_available_event);
	listen<&on_cloud_save_load_complete_listener>(CloudSaveHandler::on_cloud_save_load_complete_event);
	listen<&on_bundle_download_failed_listener>(DownloadManager::on_bundle_download_failed_event);
	listen<&queue_from<UISource::PopupManagerDownloadSystemReady>>(DownloadManager::on_system_ready_event);
	listen<&on_festival_state_changed_listener>(FestivalManager::on_festival_state_changed_event);
	listen<&queue_from<UISource::PopupManagerIncentivizedRewardGranted>>(
	    IncentivizeManager::on_incent_complete_event);
	listen<&on_points_changed_listener>(IncentivizeManager::on_points_changed_event);
	listen<&on_profit_info_tick_listener>(ProfitInfo::on_profit_info_tick_event);
	listen<&queue_from<UISource::PopupManagerMainUnpause>>(Main::on_main_unpause_event);
	listen<&queue_from<UISource::PopupManagerPlayerLevelChanged>>(
	    PlayerManager::on_player_level_changed_event);
	listen<&on_popup_dismiss_listener>(PopupBase::on_popup_dismiss_event);
	listen<&on_product_coupon_start_listener>(ProductCoupon::on_product_coupon_start_event);
	listen<&on_save_system_load_started_listener>(SaveSystem::on_save_system_load_started_event);
	listen<&queue_from<UISource::PopupManagerScreenShow>>(ScreenBase::on_screen_show_event);
	listen<&queue_from<UISource::PopupManagerScreenHabitatLoadComplete>>(
	    ScreenHabitat::on_screen_habitat_load_complete_event);
	listen<&queue_from<UISource::PopupManagerScreenMapLoadComplete>>(
	    ScreenMap::on_screen_map_load_complete_event);
	listen<&queue_from<UISource::PopupManagerToastDismiss>>(ToastBase::on_toast_tweens_dismiss_event);
	listen<&on_tournament_enrolled_listener>(TournamentManager::on_tournament_enroll_event);
	listen<&on_tournament_state_changed_listener>(TournamentManager::on_tournament_state_changed_event);
	listen<&on_video_event_state_changed_listener>(VideoEventManager::on_video_event_state_changed_event);
}

} // namespace game
