// Counts sessions and play time, and publishes the application's pause, resume and quit events.
#pragma once

#include "engine/core/event.h"
#include "engine/objects/component.h"

#include <optional>

namespace hadrix {

// A session begins with the program and with each return from the background.
class SessionManager : public engine::Component {
	COMPONENT(SessionManager, engine::Component)
	static constexpr const char* SESSION_OBJECT_NAME = "SessionManager";
	static constexpr const char* SESSION_NUMBER_SAVE_KEY = "Sessions:num_played";
	static constexpr const char* TOTAL_ELAPSED_GAME_TIME_SAVE_KEY = "SessionManager.GameTime.Elapsed";
	static constexpr const char* TIME_OF_FIRST_RUN_SAVE_KEY = "SessionManager.GameTime.TimeOfFirstRun";

	static SessionManager& Instance(); // created on first use; survives scene changes
	static void initialize();

	// The pause event passes whether the next resume will start a new session; the resume event passes
	// whether it did.
	static engine::Event<bool>& OnApplicationPauseEvent() { return Instance().on_application_pause_event; }
	static engine::Event<bool>& OnApplicationResumeEvent() { return Instance().on_application_resume_event; }
	static engine::Event<>& OnApplicationQuitEvent() { return Instance().on_application_quit_event; }

	static int32_t get_num_sessions_played(); // -1 before initialize()
	static void increment_session_played();
	// Applies to the next resume only.
	static void set_start_new_session_on_resume(bool new_session_on_resume)
	{
		s_start_new_session_on_next_resume = new_session_on_resume;
	}
	static float TotalSecondsInGame(); // over all runs; -1 before initialize()
	static void set_TotalSecondsInGame(float seconds);
	static void save(); // stores the play time in the preferences, as each pause and the end do
	static double TimeOfFirstRun() { return s_time_of_first_run.value_or(0); } // seconds since 1970
	static inline bool IsApplicationQuittingNow = false;

	// These work only in developer builds.
	static void simulate_application_quit();
	static void simulate_application_pause();
	static void simulate_application_resume();

protected:
	void on_wake() override;
	void on_start() override;
	void on_frame(float delta) override;

private:
	static void load();
	static bool application_wants_to_quit_listener();
	void on_application_pause(bool is_paused);
	void on_application_quit();

	engine::Event<bool> on_application_pause_event;
	engine::Event<bool> on_application_resume_event;
	engine::Event<> on_application_quit_event;
	int32_t m_num_sessions = 0;

	static inline engine::Ref<SessionManager> s_instance;
	static inline bool s_initialized = false;
	static inline bool s_is_elapsed_time_loaded = false;
	static inline bool s_start_new_session_on_next_resume = true;
	static inline double s_total_seconds_in_game = 0; // double, because a float stops growing after some days
	static inline std::optional<double> s_time_of_first_run;
};

} // namespace hadrix
