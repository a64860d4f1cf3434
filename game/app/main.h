// The root manager of the game: the game clock, pausing, sessions and when to save.
#pragma once

#include "engine/core/event.h"
#include "engine/core/function.h"
#include "engine/values/date.h"
#include "game/base/game_clock.h"
#include "game/base/manager_singleton.h"

#include <string>

namespace game {

class Main : public ManagerSingleton<Main> {
	COMPONENT(Main, ManagerSingleton<Main>)
	FIELDS(m_recycling_bin, m_temp_obj_container)

	static constexpr const char* GAME_NAME = "Tallowick";
	static constexpr double MIN_VALUE = 1e-308; // practically zero
	static constexpr double MAX_VALUE = 1e+308; // practically unlimited

	// ---- The game clock. It counts seconds since 2018 began and follows the device's clock, but never
	// starts before the last saved logout. After the device's clock was set back during play, it goes on by
	// itself until the device has caught up.
	static constexpr engine::Date BASE_DATE{636'503'616'000'000'000, engine::Date::Utc};
	static constexpr double SECONDS_PER_TICK = 1e-7;
	static double CurrentTime() { return s_clock.current_time; }
	static double CurrentTimeDevice() { return s_clock.current_time_device; }
	static engine::Date Date() { return s_clock.date; }
	static engine::Date DateDevice() { return s_clock.date_device; }
	static engine::Date DateLogin() { return s_clock.login_date; }
	static engine::Date DateLoginDevice() { return s_clock.login_date_device; }
	static double Midnight() { return s_clock.midnight; } // the next daily reset, 04:00 UTC
	static double MidnightLocal() { return s_clock.midnight_local; }
	static double SecondsCurrentSession() { return s_clock.seconds_current_session; }
	static double SecondsInGame() { return s_clock.seconds_in_game; } // total play time of all sessions
	static double SecondsOutOfSync() { return s_clock.seconds_out_of_sync; }
	static double SecondsSinceInstall() { return s_clock.seconds_since_install; }
	static double SecondsUntilMidnight() { return s_clock.midnight - s_clock.current_time; }
	static bool IsTimeCheater() { return s_clock.is_time_cheater; }
	static double InstallTime();
	static engine::Date InstallDate();
	static float InstallVersion();
	static int32_t TimeCheatCounter();
	static void set_TimeCheatCounter(int32_t count); // ignores a lower count
	static engine::Date get_date(double current_time);
	static void set_time();
	static void update_times();

	// ---- State of the game
	static bool IsGameInitialized() { return s_is_game_initialized; }
	static bool IsGamePlayable() { return s_is_game_playable; }
	static bool IsPaused() { return s_is_paused; }
	static bool IsFirstSession() { return s_is_first_session; }
	static int32_t Session();
	static void set_Session(int32_t session);
	static void increment_session(int32_t delta);
	static const std::string& AdvertiserID() { return s_advertiser_id; }
	static bool NotificationsOn();
	static void set_NotificationsOn(bool is_on);
	static bool VibrationOn();
	static void set_VibrationOn(bool is_on);
	static std::string AppStoreURL();
	static engine::SceneObject* RecyclingBin(); // parent of pooled objects
	static engine::SceneObject* TempObjContainer();

	static inline engine::Event<> on_main_midnight_updated_event;
	static inline engine::Event<bool> on_main_notifications_changed_event;
	static inline engine::Event<> on_main_pause_event;
	static inline engine::Event<> on_main_session_changed_event;
	static inline engine::Event<> on_main_unpause_event;

	static void pause_game();
	static void unpause_game();
	static void quit();
	static void quit(std::function<void()> on_cancelled); // may show an interstitial first
	static void queue_garbage_collection();
	// Returns a routine that ends once the indicator is visible; the handle is empty if there is no Main.
	static engine::RoutineHandle start_activity_indicator();
	static void stop_activity_indicator();

	// ---- Saving
	static constexpr float SAVE_INTERVAL = 60;
	static constexpr float CLOUD_SAVE_HEARTBEAT = 300;
	static constexpr float CLOUD_SAVE_TIMEOUT = 3;
	static void save();                                     // does nothing unless is_saving_available()
	static void save(bool post_to_cloud, bool force_cloud); // saves nothing; brings later saves forward
	static void accelerate_auto_save(); // brings the next auto-save forward to within half a second
	static bool is_saving_available();
	static bool IsWaitingForSave();
	static float SaveSystemDataAppVersion(); // version of the app that wrote the save
	static int32_t SaveSystemDataAppRevision();

protected:
	void on_wake() override;
	void on_start() override;
	void on_frame(float delta) override;

private:
	static engine::Date find_login_date(engine::Date device);
	static void update_midnight();
	static double get_seconds_out_of_sync();
	static void load_play_time();
	static void save_logout_date();

	static void setup_global_managers();
	static void refresh_global_managers();
	static void finish_initialization();
	static engine::Routine start_routine();
	static engine::Routine network_plugins_routine();
	static engine::Routine save_routine();
	static engine::Routine activity_indicator_routine();
	static void request_unpause(); // unpauses in the next frame
	static void quit_after_interstitial();
	static void on_quit_cancelled();
	static void collect_garbage();

	static void add_core_listeners();
	static void add_save_listeners();
	static void on_application_pause_listener(bool);
	static void on_application_pause_listener_final(bool);
	static void on_application_quit_listener();
	static void on_application_quit_listener_final();
	static void on_application_resume_listener(bool);
	static void on_cloud_save_load_begin_listener();
	static void on_cloud_save_load_complete_listener();
	static void on_player_level_changed_listener(int32_t previous, int32_t level);

	static constexpr GameClock& s_clock = s_game_clock;
	static inline bool s_is_game_initialized = false;
	static inline bool s_is_game_playable = false;
	static inline bool s_is_paused = false;
	static inline bool s_is_first_session = false;
	static inline std::string s_advertiser_id;

	engine::Ref<engine::SceneObject> m_recycling_bin;
	engine::Ref<engine::SceneObject> m_temp_obj_container;
};

} // namespace game
