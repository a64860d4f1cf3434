#include "game/app/main.h"

#include "engine/core/guarded.h"
#include "engine/core/loop.h"
#include "engine/input/busy_cursor.h"
#include "framework/ads/ad_system.h"
#include "framework/ads/cross_promo.h"
#include "framework/device/notifications/local_notifications_settings.h"
#include "framework/services/session/network_state_manager.h"
#include "framework/services/session/session_manager.h"
#include "framework/services/variables/ab_variables.h"
#include "game/ads/ad_manager.h"
#include "game/base/game_settings.h"
#include "game/cloud/cloud_patch_handler.h"
#include "game/cloud/cloud_save_handler.h"
#include "game/economy/player/player_manager.h"
#include "game/qa/screen_user_feedback.h"
#include "game/save/saved.h"
#include "game/tutorials/tutorial_manager.h"
#include "game/ui/base/popup_base.h"
#include "game/ui/base/screen_base.h"
#include "game/ui/managers/ui_manager.h"

#include <algorithm>
#include <malloc.h>

namespace game {

using engine::Loop;
using hadrix::ABVariables;
using hadrix::CoroutineHelper;
using hadrix::SessionManager;

static constexpr double SECONDS_UNTIL_NEW_SESSION = 1800;
static constexpr int32_t REQUESTS_FOR_GARBAGE_COLLECTION = 10;

static Saved<int32_t> s_session{"Main::Session", 0, {0, 1'000'000'000}};
static Saved<bool> s_notifications{"Main::Notifications", true};
static Saved<bool> s_vibration{"Main::Vibration", true};

static bool s_is_unpause_requested = false; // due in the next frame
static double s_time_session_set = 0;       // seconds since the start
static int32_t s_collect_garbage_requests = 0;
static std::function<void()> s_on_quit_cancelled;
static engine::RoutineSlot s_coroutine_activity_indicator, s_wait_to_collect_garbage,
    s_wait_to_get_cloud_patch_data, s_wait_to_quit;

void Main::on_wake()
{
	Base::on_wake();
	pause_game();
}

void Main::on_frame(float)
{
	update_times();
	// An old request must not unpause a minimised game, or restoring the window would raise no unpause event.
	if (s_is_unpause_requested && !Loop::current().is_paused()) unpause_game();
}

engine::SceneObject* Main::RecyclingBin() { return Data() ? Data()->m_recycling_bin.get() : nullptr; }
engine::SceneObject* Main::TempObjContainer()
{
	return Data() ? Data()->m_temp_obj_container.get() : nullptr;
}

// ---- Pause

void Main::pause_game()
{
	if (!std::exchange(s_is_paused, true)) on_main_pause_event();
}

void Main::unpause_game()
{
	s_is_unpause_requested = false; // also when it has nothing to do, or the next pause would end at once
	if (std::exchange(s_is_paused, false)) on_main_unpause_event();
}

// Ignored until the game is initialized and while its window is minimised. Both the end of the start-up and
// the resume listener call this again.
void Main::request_unpause()
{
	s_is_unpause_requested = s_is_game_initialized && !Loop::current().is_paused();
}

// ---- Sessions

int32_t Main::Session() { return s_session; }

void Main::set_Session(int32_t session)
{
	s_session = session;
	s_time_session_set = Loop::current().time().unscaled_now;
	s_is_first_session = session == 1;
}

void Main::increment_session(int32_t delta)
{
	set_Session(std::max(0, Session() + delta));
	s_clock.seconds_current_session = 0;
	on_main_session_changed_event();
}

// ---- Settings

bool Main::NotificationsOn() { return ABVariables::NOTIFICATIONS_LOCAL_ACTIVE && s_notifications; }

void Main::set_NotificationsOn(bool is_on)
{
	if (is_on == NotificationsOn()) return;
	s_notifications = is_on;
	engine::guarded(Data(), [=] {
		hadrix::LocalNotificationsSettings::set_NotificationsEnabled(is_on);
		on_main_notifications_changed_event(is_on);
	});
}

bool Main::VibrationOn() { return s_vibration; }
void Main::set_VibrationOn(bool is_on) { s_vibration = is_on; }
std::string Main::AppStoreURL() { return GameSettings::Instance().m_store_page; }

// ---- What happens to the application

void Main::add_core_listeners()
{
	listen<&on_cloud_save_load_begin_listener>(CloudSaveHandler::on_cloud_save_load_begin_event);
	listen<&on_cloud_save_load_complete_listener>(CloudSaveHandler::on_cloud_save_load_complete_event);
	listen<&on_player_level_changed_listener>(PlayerManager::on_player_level_changed_event);
	listen<&queue_garbage_collection>(PopupBase::on_popup_dismiss_event);
	listen<&queue_garbage_collection>(ScreenBase::on_screen_show_event);
	listen<&queue_garbage_collection>(TutorialManager::on_tutorial_complete_event);
	listen<&on_application_pause_listener>(SessionManager::OnApplicationPauseEvent());
	listen<&on_application_quit_listener>(SessionManager::OnApplicationQuitEvent());
	listen<&on_application_resume_listener>(SessionManager::OnApplicationResumeEvent());
}

void Main::on_application_pause_listener(bool) { pause_game(); }

void Main::on_application_quit_listener()
{
	pause_game();
	stop_all_coroutines();
	hadrix::NetworkStateManager::stop();
	UIManager::shut_down();
}

void Main::on_application_resume_listener(bool)
{
	if (s_clock.is_cheat_session || ABVariables::DEBUG_IS_TIME_CHEATING_ALLOWED)
		update_times();
	else
		set_time();
	if (Loop::current().time().unscaled_now - s_time_session_set > SECONDS_UNTIL_NEW_SESSION)
		increment_session(1);
	if (ScreenUserFeedback::NumEmailSent() > 0)
		wait_to_call(&CloudPatchHandler::get_new_cloud_data, s_wait_to_get_cloud_patch_data, 10.0);
	request_unpause();
}

// The game stays paused until it is restarted with the save from the cloud.
void Main::on_cloud_save_load_begin_listener()
{
	stop_listening<&on_application_resume_listener>(SessionManager::OnApplicationResumeEvent());
	pause_game();
}

void Main::on_player_level_changed_listener(int32_t, int32_t level)
{
	hadrix::CrossPromo::set_progression_level(level);
}

// ---- Quitting

void Main::quit() { Loop::current().quit(); }

void Main::quit(std::function<void()> on_cancelled)
{
	pause_game();
	s_on_quit_cancelled = std::move(on_cancelled);
	wait_to_call(&quit_after_interstitial, s_wait_to_quit);
}

void Main::quit_after_interstitial()
{
	if (hadrix::NetworkStateManager::isConnected() && hadrix::AdSystem::IsInitialized())
		AdManager::show_interstitial_and_quit(&on_quit_cancelled);
	else
		quit();
}

// A window that was minimised meanwhile unpauses the game when it returns.
void Main::on_quit_cancelled()
{
	if (!Loop::current().is_paused()) unpause_game();
	if (const auto on_cancelled = std::exchange(s_on_quit_cancelled, nullptr)) on_cancelled();
}

// ---- While the player waits

engine::RoutineHandle Main::start_activity_indicator()
{
	return start_coroutine(activity_indicator_routine(), s_coroutine_activity_indicator);
}

engine::Routine Main::activity_indicator_routine()
{
	engine::show_busy_cursor(true);
	co_await CoroutineHelper::WAIT_FOR_DECISECOND;
}

void Main::stop_activity_indicator() { engine::show_busy_cursor(false); }

// Returns the memory of closed screens to the system, one second after the last request.
void Main::queue_garbage_collection()
{
	if (++s_collect_garbage_requests >= REQUESTS_FOR_GARBAGE_COLLECTION)
		wait_to_call(&collect_garbage, s_wait_to_collect_garbage, 1.0, /*is_end_of_frame=*/true);
}

void Main::collect_garbage()
{
	malloc_trim(0);
	s_collect_garbage_requests = 0;
}

} // namespace game
