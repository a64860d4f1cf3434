/*
 * Takes the game from launch to its main scene as a chain of callbacks, each with a way out if no
 * answer comes. The core services start first, then the advertiser id is awaited, then the remote
 * variables, then the player's consent if it is required, and finalize() starts metrics and
 * advertisements and changes the scene. Timeouts run as routines beside the two waits for a
 * service and call finalize() themselves, so it can be reached by several paths but acts once.
 * Meanwhile ui_routine keeps changing the hint.
 */
#include "game/app/loading_scene_logic.h"

#include "engine/content/templates.h"
#include "engine/core/loop.h"
#include "engine/ui/label.h"
#include "engine/ui/root.h"
#include "engine/values/format.h"
#include "framework/accounts/accounts_manager.h"
#include "framework/accounts/user_ids.h"
#include "framework/ads/ad_system.h"
#include "framework/device/crash_detection_manager.h"
#include "framework/runtime/device/qa_toolkit.h"
#include "framework/runtime/diagnostics/debug_manager.h"
#include "framework/runtime/diagnostics/error_display.h"
#include "framework/runtime/diagnostics/file_logger.h"
#include "framework/runtime/diagnostics/text_alert_display.h"
#include "framework/runtime/lifecycle/coroutine_helper.h"
#include "framework/runtime/lifecycle/main_thread_dispatcher.h"
#include "framework/services/metrics/apps_flyer.h"
#include "framework/services/metrics/metrics.h"
#include "framework/services/session/network_state_manager.h"
#include "framework/services/session/session_manager.h"
#include "framework/services/session/terms_of_service_manager.h"
#include "framework/services/variables/ab_test_manager.h"
#include "framework/services/variables/ab_variables.h"
#include "framework/services/variables/leanplum_manager.h"
#include "framework/social/social_manager.h"
#include "game/analytics/metrics_manager.h"
#include "game/app/exception_whitelist.h"
#include "game/app/main.h"
#include "game/app/start_steps.h"
#include "game/text/string_cache.h"
#include "game/ui/managers/ui_manager.h"

#include <utility>

namespace game {

using namespace hadrix;

static std::string player_id() { return UserIDs::get_user_id(UserIDType::PlayerID); }

// Moves the loading picture under the interface root, which stays when the scene changes.
void LoadingSceneLogic::on_wake()
{
	const auto root = engine::Loop::current().root().in_children<engine::UIRoot>();
	// Nothing to do when the object is already below the root.
	if (root && !object().is_within(root->object()))
		object().set_parent(root->object(), engine::SceneObject::Keep::Nothing);
}

void LoadingSceneLogic::on_start()
{
	log_start("Starting Loading Scene Logic");
	init_core_tech();
	// The core services above start each time, the rest only if the flag was still false; exchange
	// reads and sets it in one step.
	if (std::exchange(LoadingSceneShown, true)) return;
	run_start_step("The advertiser id", [this] { // If the id is known, the listener runs at once.
		UserIDs::add_OnAdvertiserIDObtained(
		    [this](const std::string& id) { on_advertiser_id_obtained_listener(id); }, this);
	});
	m_coroutine_advertiser_id.start(this, advertiser_id_timeout_routine());
	m_coroutine_ui.start(this, ui_routine());
}

static void set_log_levels()
{
	// On a device that is neither, the levels stay at their defaults.
	if (DebugManager::IsDebugBuild()) {
		DebugManager::DetailedStackTracesEnabled = true;
		DebugManager::set_LogLevel(LogLevel::LogVerbose);
		DebugManager::set_stack_trace_min_log_level(LogLevel::LogWarning);
	} else if (DebugManager::IsDeveloperDevice()) {
		DebugManager::set_LogLevel(LogLevel::LogWarning);
	}
}

void LoadingSceneLogic::init_core_tech()
{
	// Comes first so that the steps after it already log at the chosen levels.
	run_start_step("Log levels", &set_log_levels);
	run_start_step("MainThreadDispatcher", &MainThreadDispatcher::initialize);
	run_start_step("Log files", [] { FileLogger::rotate_logs(); });
	run_start_step("DebugManager", &DebugManager::initialize);
	run_start_step("ErrorDisplay",
	               [] { ErrorDisplay::Instance().initialize(&ExceptionWhitelist::is_whitelisted); });
	run_start_step("NetworkStateManager", &NetworkStateManager::initialize);
	run_start_step("UserIDs", &UserIDs::initialize);
	run_start_step("AppsFlyer", &AppsFlyer::initialize);
	run_start_step("SessionManager", &SessionManager::initialize);
}

// ---- What the player sees meanwhile

engine::Routine LoadingSceneLogic::ui_routine()
{
	co_await Main::start_activity_indicator();
	run_start_step("TextAlertDisplay", &TextAlertDisplay::initialize);
	run_start_step("The language", &UIManager::load_language);
	// Ends when finalize() sets the flag. The language is loaded before the loop, so the first
	// hint can use it.
	while (!m_is_finalizing) {
		change_hint_text();
		co_await CoroutineHelper::WAIT_FOR_SECONDS_05;
	}
}

void LoadingSceneLogic::change_hint_text()
{
	log_start("Changing Hint Text");
	if (m_label_hints) m_label_hints->set_text(StringCache::get_loading_screen_string());
}

// ---- The advertiser's id

engine::Routine LoadingSceneLogic::advertiser_id_timeout_routine()
{
	co_await CoroutineHelper::get_yield(m_advertiser_id_timeout);
	// The check is needed because the id may have been known before this routine was started, when
	// the listener had no timeout to stop. Without an id the game goes on with an empty one,
	// skipping accounts, remote variables and consent.
	if (!UserIDs::IsAdvertiserIDObtained()) finalize();
}

void LoadingSceneLogic::on_advertiser_id_obtained_listener(const std::string& id)
{
	log_start("Advertiser ID Obtained");
	// Stopped before the long chain below, so that the timeout can't change the scene in the
	// middle of it.
	m_coroutine_advertiser_id.stop();
	m_advertiser_id = id;
	log_start("Initializing QA Toolkit"); // Comes before the remote variables because it may override them.
	run_start_step("QAToolkit", [] { QAToolkit::Instance().initialize(); });
	run_start_step("CrashDetectionManager", &CrashDetectionManager::initialize);
	log_start("Initializing Accounts Manager");
	run_start_step("AccountsManager", [] { AccountsManager::Instance().initialize(); });
	run_start_step("SocialManager", [] { SocialManager::Instance().login_all(); });
	init_ab_test();
	init_leanplum();
}

// ---- The remote variables

void LoadingSceneLogic::init_ab_test()
{
	log_start("Initializing ABTest");
	// Subscribed before the manager is initialized, so an update raised during initialization
	// isn't missed.
	listen<&LoadingSceneLogic::on_variables_updated_listener>(ABTestManager::on_variables_updated_event);
	ABTestManager& manager = ABTestManager::Instance();
	manager.set_network_timeout(m_leanplum_sdk_network_timeout, m_leanplum_sdk_network_timeout);
	run_start_step("ABTestManager", [&] { manager.initialize(player_id()); });
}

void LoadingSceneLogic::init_leanplum()
{
	log_start("Initializing Leanplum");
	// The timeout starts before the service, so it also covers a start that never answers.
	m_coroutine_leanplum.start(this, leanplum_timeout_routine());
	// Unscaled time, so the measured wait doesn't depend on the speed of the game.
	m_leanplum_time_start = engine::Loop::current().time().unscaled_now;
	try {
		LeanplumManager::Instance().initialize(m_advertiser_id, player_id());
	} catch (const std::exception& failure) {
		ErrorDisplay::Instance().log_exception(std::current_exception());
		track_leanplum_metrics(failure.what());
		// A failed start doesn't hold the player up: it is logged and measured, and the game goes
		// on without waiting for the timeout.
		finalize();
	}
}

engine::Routine LoadingSceneLogic::leanplum_timeout_routine()
{
	co_await CoroutineHelper::get_yield(m_leanplum_local_timeout);
	track_leanplum_metrics("TimeOut");
	finalize();
}

void LoadingSceneLogic::track_leanplum_metrics(const std::string& key)
{
	log_start("Track Leanplum Metrics");
	const double seconds = engine::Loop::current().time().unscaled_now - m_leanplum_time_start;
	// The key tells the outcome, "TimeOut" or the text of the failure, and the value is the wait
	// in seconds with at most two decimals: 7.5 stays 7.5 and 12 has no decimal point.
	MetricsManager::track_event(
	    MetricEventData("Leanplum", "Plugins", {{key, engine::format_number(seconds, "0.##")}}));
}

// ---- The player's consent

void LoadingSceneLogic::on_variables_updated_listener()
{
	log_start("Leanplum Download Complete");
	// From here on the wait is for the player, who may take any time over the prompt; a running
	// timeout would start the game without an answer.
	m_coroutine_leanplum.stop();
	request_gdpr_permission();
}

void LoadingSceneLogic::request_gdpr_permission()
{
	log_start("Requesting GDPR");
	run_start_step("TermsOfServiceManager",
	               [] { TermsOfServiceManager::initialize(/*local_control_enabled=*/false); });
	if (!ABVariables::GDPR_PROMPT_ENABLED) return finalize();
	// Hidden only while the player is asked; finalize_routine shows it again after acceptance.
	Main::stop_activity_indicator();
	TermsOfServiceManager::add_OnGDPRPermissionObtained(
	    [this](bool is_accepted) { on_gdpr_permission_obtained_listener(is_accepted); }, this);
}

void LoadingSceneLogic::on_gdpr_permission_obtained_listener(bool is_accepted)
{
	log_start("GDPR Permission Obtained");
	if (is_accepted)
		m_coroutine_finalize.start(this, finalize_routine());
	else // Ask again until the player accepts.
		CoroutineHelper::wait_to_call(
		    this, [this] { request_gdpr_permission(); }, m_wait_to_request_gdpr_permission, 1.f);
}

engine::Routine LoadingSceneLogic::finalize_routine()
{
	// The indicator has to be up before finalize(), which changes the scene and destroys this
	// object.
	co_await Main::start_activity_indicator();
	finalize();
}

// ---- On to the game

void LoadingSceneLogic::finalize()
{
	log_start("Finalizing");
	// Timeouts, a failed Leanplum start and the consent path all end here; the first one gets
	// through and later ones return. The same flag ends the loop in ui_routine.
	if (std::exchange(m_is_finalizing, true)) return;
	init_metrics();
	init_ad_system();
	// Has to be last, since it destroys the object the other steps belong to.
	load_scene(m_scene_name);
}

void LoadingSceneLogic::init_metrics()
{
	log_start("Initializing Metrics");
	run_start_step("Metrics", [this] {
		// Session 0 marks a new player.
		const bool is_new_player = Main::Session() == 0;
		Metrics::initialize(m_advertiser_id, is_new_player, DebugManager::IsDebugBuild());
	});
	// Also started when the advertiser id arrives; on the path where that id times out, this is
	// the only start.
	run_start_step("CrashDetectionManager", &CrashDetectionManager::initialize);
}

void LoadingSceneLogic::init_ad_system()
{
	log_start("Initializing AdSystem");
	run_start_step("AdSystem", &AdSystem::initialize);
	run_start_step("The profile of advertisements", [] { AdSystem::request_profile("GooglePlay"); });
}

void LoadingSceneLogic::load_scene(const std::string& name)
{
	log_start("Loading Main Scene");
	engine::Templates::change_scene(name);
	// on_wake may have moved the object under the interface root, which survives the change of
	// scene, so the loading picture would stay on screen if it weren't destroyed here.
	object().destroy();
	stop_routines();
}

} // namespace game
