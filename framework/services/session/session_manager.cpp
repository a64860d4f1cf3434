#include "framework/services/session/session_manager.h"

#include "engine/core/developer_build.h"
#include "engine/system/preferences.h"
#include "engine/values/number_text.h"
#include "framework/runtime/numbers/date_time_utilities.h"
#include "framework/runtime/scene/persistent_object.h"

#include <algorithm>

namespace hadrix {

using engine::Preferences;

SessionManager& SessionManager::Instance() { return persistent_component(s_instance, SESSION_OBJECT_NAME); }

void SessionManager::initialize()
{
	if (s_initialized) return;
	increment_session_played();
	engine::Loop::current().may_quit = application_wants_to_quit_listener;
	s_initialized = true;
}

bool SessionManager::application_wants_to_quit_listener()
{
	IsApplicationQuittingNow = true;
	return true;
}

int32_t SessionManager::get_num_sessions_played()
{
	if (!s_initialized) return -1;
	if (Instance().m_num_sessions <= 0) increment_session_played();
	return Instance().m_num_sessions;
}

void SessionManager::increment_session_played()
{
	Instance().m_num_sessions =
	    std::clamp(Preferences::get_int(SESSION_NUMBER_SAVE_KEY), 0, INT32_MAX - 1) + 1;
	Preferences::set_int(SESSION_NUMBER_SAVE_KEY, Instance().m_num_sessions);
}

float SessionManager::TotalSecondsInGame()
{
	if (!s_initialized) return -1;
	load();
	return float(s_total_seconds_in_game);
}

void SessionManager::set_TotalSecondsInGame(float seconds)
{
	load();
	s_total_seconds_in_game = seconds;
}

void SessionManager::load()
{
	if (s_is_elapsed_time_loaded) return;
	s_is_elapsed_time_loaded = true;
	s_total_seconds_in_game = Preferences::get_float(TOTAL_ELAPSED_GAME_TIME_SAVE_KEY);
}

void SessionManager::save()
{
	load();
	Preferences::set_float(TOTAL_ELAPSED_GAME_TIME_SAVE_KEY, float(s_total_seconds_in_game));
}

void SessionManager::on_wake()
{
	if (!s_instance) s_instance = this;
	if (s_instance.get() != this) return;
	engine::Loop::current().on_pause_event.add<&SessionManager::on_application_pause>(this);
	engine::Loop::current().on_quit_event.add<&SessionManager::on_application_quit>(this);
}

void SessionManager::on_start()
{
	if (s_instance.get() != this) return destroy();
	if (s_time_of_first_run) return;
	if (Preferences::get_string(TIME_OF_FIRST_RUN_SAVE_KEY).empty()) {
		Preferences::set_string(TIME_OF_FIRST_RUN_SAVE_KEY, DateTimeUtilities::get_epoch_utc_timestamp());
		Preferences::flush();
	}
	s_time_of_first_run = engine::parse_double(Preferences::get_string(TIME_OF_FIRST_RUN_SAVE_KEY));
}

void SessionManager::on_frame(float)
{
	load();
	s_total_seconds_in_game += engine::Loop::current().time().unscaled_delta;
}

// Flushes preferences after the event, so that values stored by listeners reach the disk too.
void SessionManager::on_application_pause(bool is_paused)
{
	save();
	if (is_paused) {
		on_application_pause_event(s_start_new_session_on_next_resume);
		Preferences::flush();
		return;
	}
	const bool new_session = std::exchange(s_start_new_session_on_next_resume, true);
	if (new_session) increment_session_played();
	on_application_resume_event(new_session);
}

void SessionManager::on_application_quit()
{
	save();
	on_application_quit_event();
	Preferences::flush();
}

void SessionManager::simulate_application_quit()
{
	if (engine::is_developer_build()) Instance().on_application_quit();
}

void SessionManager::simulate_application_pause()
{
	if (engine::is_developer_build()) Instance().on_application_pause(/*is_paused=*/true);
}

void SessionManager::simulate_application_resume()
{
	if (engine::is_developer_build()) Instance().on_application_pause(/*is_paused=*/false);
}

} // namespace hadrix
