#include "framework/accounts/qv_cloud_data_handler.h"
#include "framework/accounts/user_ids.h"
#include "framework/ads/ad_system.h"
#include "framework/device/notifications/local_notifications_settings.h"
#include "framework/iap/iap_manager.h"
#include "framework/runtime/diagnostics/debug_manager.h"
#include "framework/services/session/network_state_manager.h"
#include "framework/services/session/network_time.h"
#include "framework/services/session/session_manager.h"
#include "framework/services/variables/ab_variables.h"
#include "game/ads/ad_manager.h"
#include "game/ads/video_event_manager.h"
#include "game/analytics/metrics_manager.h"
#include "game/animals/animal_manager.h"
#include "game/animals/eggs/egg_manager.h"
#include "game/animals/habitats/habitat_manager.h"
#include "game/animals/habitats/lineage_manager.h"
#include "game/app/main.h"
#include "game/app/start_steps.h"
#include "game/board/board_manager.h"
#include "game/board/candy_manager.h"
#include "game/board/queue_manager.h"
#include "game/cloud/cloud_patch_handler.h"
#include "game/cloud/cloud_save_handler.h"
#include "game/economy/player/perk_manager.h"
#include "game/economy/player/player_manager.h"
#include "game/economy/player/vip_manager.h"
#include "game/economy/profit/profit_boost_manager.h"
#include "game/economy/profit/profit_manager.h"
#include "game/economy/profit/return_to_player_manager.h"
#include "game/economy/statistics/statistics.h"
#include "game/economy/wallet/currency_manager.h"
#include "game/enums/currency_source.h"
#include "game/enums/ui_source.h"
#include "game/events/festival/festival_manager.h"
#include "game/events/gacha/animal_gacha_manager.h"
#include "game/events/lucky/lucky_event_manager.h"
#include "game/events/tournament/tournament_manager.h"
#include "game/fx/effects/visual_effects_manager.h"
#include "game/fx/sound/sound_manager.h"
#include "game/hud/alerts/alert_manager.h"
#include "game/hud/screens/screen_map.h"
#include "game/qa/functional_test_manager.h"
#include "game/qa/gameplay_automation.h"
#include "game/qa/screen_user_feedback.h"
#include "game/quests/achievements/achievement_manager.h"
#include "game/quests/quest_manager.h"
#include "game/resources/asset_bundle_manager.h"
#include "game/rewards/daily/daily_reward_manager.h"
#include "game/rewards/wheel/fortune_wheel_manager.h"
#include "game/shop/granted_orders.h"
#include "game/shop/product_manager.h"
#include "game/social/facebook_reward_manager.h"
#include "game/social/game_social_manager.h"
#include "game/tutorials/notifications/notification_manager.h"
#include "game/ui/managers/popup_manager.h"
#include "game/ui/managers/ui_manager.h"

namespace game {

using engine::next_frame;
using hadrix::ABVariables;
using hadrix::CoroutineHelper;
using hadrix::DebugManager;
using hadrix::SessionManager;

struct ManagerStep {
	const char* name;
	void (*run)();
};
#define SETUP(Manager) {#Manager "::setup", [] { Manager::setup(); }}
#define REFRESH(Manager) {#Manager "::refresh", [] { Manager::refresh(); }}

// clang-format off
// Managers subscribe to events in setup(), and listeners are called in the order of subscription. Changing
// this order therefore changes the rules of the game.
static constexpr ManagerStep SETUP_ORDER[] = {
    SETUP(CurrencyManager),
    SETUP(Statistics),
    SETUP(AnimalManager),
    SETUP(CandyManager),
    SETUP(EggManager),
    SETUP(LuckyEventManager),
    SETUP(QueueManager),
    SETUP(AchievementManager),
    SETUP(AnimalGachaManager),
    SETUP(AssetBundleManager),
    SETUP(BoardManager),
    SETUP(DailyRewardManager),
    SETUP(FestivalManager),
    SETUP(HabitatManager),
    SETUP(LineageManager),
    SETUP(NotificationManager),
    SETUP(PerkManager),
    SETUP(PlayerManager),
    SETUP(ProductManager),
    SETUP(ProfitManager),
    SETUP(ProfitBoostManager),
    SETUP(QuestManager),
    SETUP(ReturnToPlayerManager),
    SETUP(SoundManager),
    SETUP(TournamentManager),
    SETUP(VideoEventManager),
    SETUP(VIPManager),
    SETUP(VisualEffectsManager),
};

static constexpr ManagerStep REFRESH_ORDER[] = {
    REFRESH(AlertManager),
    REFRESH(AnimalManager),
    REFRESH(AnimalGachaManager),
    REFRESH(CandyManager),
    REFRESH(EggManager),
    REFRESH(FestivalManager),
    REFRESH(FortuneWheelManager),
    REFRESH(HabitatManager),
    REFRESH(LuckyEventManager),
    REFRESH(PlayerManager),
    REFRESH(ProductManager),
    REFRESH(ProfitManager),
    REFRESH(QuestManager),
    REFRESH(ReturnToPlayerManager),
    REFRESH(TournamentManager),
};
// clang-format on

void Main::setup_global_managers()
{
	run_start_step("The language", &UIManager::load_language);
	for (const ManagerStep& manager : SETUP_ORDER) run_start_step(manager.name, manager.run);
}

void Main::refresh_global_managers()
{
	for (const ManagerStep& manager : REFRESH_ORDER) run_start_step(manager.name, manager.run);
}

void Main::on_start()
{
	static engine::RoutineSlot s_coroutine_start;
	log_start("Spinning Up Main");
	start_activity_indicator();
	run_start_step("The play time", &load_play_time);
	run_start_step("Listening", &add_core_listeners);
	run_start_step("The session", [] { increment_session(1); });
	run_start_step("The clock", &set_time);
	setup_global_managers();
	run_start_step("Loading the content bundles", &AssetBundleManager::load_cached_bundles);
	run_start_step("Listening for what is worth saving", &add_save_listeners);
	start_coroutine(start_routine(), s_coroutine_start);
}

static void setup_developer_options()
{
	const float premium = ABVariables::DEBUG_STARTING_CURRENCY_PREMIUM;
	if (Main::Session() == 1 && premium > 0)
		CurrencyManager::add_amount(CurrencyType::Premium, premium, CurrencySource::Debug);
	if (ABVariables::DEBUG_IS_GAMEPLAY_AUTOMATION) GameplayAutomation::start();
	if (ABVariables::DEBUG_IS_FUCNTIONAL_TESTS) FunctionalTestManager::start();
}

void Main::finish_initialization()
{
	run_start_step("MetricsManager::setup", &MetricsManager::setup);
	listen<&on_application_pause_listener_final>(SessionManager::OnApplicationPauseEvent());
	listen<&on_application_quit_listener_final>(SessionManager::OnApplicationQuitEvent());
	s_is_game_initialized = true;
	request_unpause();
	log_start("Game Is Initialized");
	run_start_step("The first popup", [] { PopupManager::queue_pending_popups(UISource::MainStart, 0.1); });
}

// Sets up the interface behind the loading picture, then makes the game playable.
engine::Routine Main::start_routine()
{
	static engine::RoutineSlot s_coroutine_network_plugins, s_coroutine_save;
	co_await next_frame;
	run_start_step("UIManager::setup", &UIManager::setup);
	run_start_step("The loading picture",
	               [] { UIManager::enable_backdrop(Data(), BackdropType::Loading, /*is_instant=*/true); });
	co_await next_frame;
	refresh_global_managers();
	DebugManager::log_debug("--- Game Initialized ---");
	log_start("Core Initialized");
	co_await next_frame;

	if (DebugManager::IsDeveloperDevice()) run_start_step("A developer's options", &setup_developer_options);
	run_start_step("The first screen", &UIManager::show);
	while (ScreenMap::IsLoading()) co_await next_frame;
	co_await CoroutineHelper::WAIT_FOR_DECISECOND;
	finish_initialization();
	co_await CoroutineHelper::WAIT_FOR_DECISECOND;

	start_coroutine(network_plugins_routine(), s_coroutine_network_plugins);
	run_start_step("The camera", &UIManager::refresh_camera_position);
	co_await CoroutineHelper::WAIT_FOR_DECISECOND;
	run_start_step("The end of the loading picture",
	               [] { UIManager::disable_backdrop(Data(), BackdropType::Loading); });
	co_await CoroutineHelper::WAIT_FOR_DECISECOND;
	run_start_step("Notifications",
	               [] { hadrix::LocalNotificationsSettings::set_NotificationsEnabled(NotificationsOn()); });
	co_await CoroutineHelper::WAIT_FOR_SECONDS_01;

	log_start("Notifications Processed");
	start_coroutine(save_routine(), s_coroutine_save);
	co_await CoroutineHelper::WAIT_FOR_DECISECOND;
	stop_activity_indicator();
	s_is_game_playable = true;
	log_start("Game Is Now Playable");
	run_start_step("Long sounds", &SoundManager::prepare_long_sounds);
	if (ScreenUserFeedback::NumEmailSent() <= 0) co_return;
	co_await CoroutineHelper::WAIT_FOR_SECONDS_10;
	CloudPatchHandler::get_new_cloud_data();
}

// ---- What needs the network

static void start_purchases()
{
	keep_granted_orders_in_save();
	hadrix::IAPManager::initialize(/*consume_receipts=*/true);
}

static void start_network_time()
{
	hadrix::NetworkTime::initialize();
	hadrix::NetworkTime::update_network_date();
}

static constexpr ManagerStep NETWORK_PLUGINS[] = {
    SETUP(AdManager),
    {"Purchases", &start_purchases},
    {"The network's time", &start_network_time},
    SETUP(FacebookRewardManager),
    SETUP(CloudSaveHandler),
    SETUP(CloudPatchHandler),
    SETUP(GameSocialManager),
    {"The offerwall", &hadrix::AdSystem::start_offerwall},
};

engine::Routine Main::network_plugins_routine()
{
	co_await CoroutineHelper::WAIT_FOR_DECISECOND;
	while (!hadrix::NetworkStateManager::isConnected()) co_await CoroutineHelper::WAIT_FOR_SECONDS_01;
	run_start_step("The advertiser id", [] {
		hadrix::UserIDs::add_OnAdvertiserIDObtained([](const std::string& id) {
			s_advertiser_id = id;
			hadrix::QVCloudDataHandler::initialize(id);
		});
	});
	for (const ManagerStep& plugin : NETWORK_PLUGINS) {
		co_await CoroutineHelper::WAIT_FOR_DECISECOND;
		run_start_step(plugin.name, plugin.run);
	}
	log_start("Network Plugins Ready");
}

} // namespace game
