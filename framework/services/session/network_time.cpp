/*
 * Keeps a network date that advances with the program's running time. Connection, resume and a
 * repeating timer lead to update_network_date, whose answer comes back through
 * NetworkStateManager's on_date_set_event to on_date_set_listener, which accepts or refuses it.
 * s_is_login_date_set records whether a date is currently accepted; without it, ProjectedDate
 * returns the default Date unless a test date is set. The projected date is saved and loaded at
 * the next start as the lower limit for new dates.
 */
#include "framework/services/session/network_time.h"

#include "engine/core/loop.h"
#include "framework/runtime/lifecycle/engine_event_manager.h"
#include "framework/runtime/numbers/date_time_utilities.h"
#include "framework/runtime/numbers/qv_date_time.h"
#include "framework/runtime/numbers/time_saver.h"
#include "framework/services/session/network_state_manager.h"
#include "framework/services/session/session_manager.h"

#include <cmath>

namespace hadrix {

using engine::Date;

void NetworkTime::initialize()
{
	if (s_is_initialized) return;
	s_is_initialized = true;
	SessionManager::OnApplicationResumeEvent().add<&on_application_resume_listener>();
	SessionManager::OnApplicationPauseEvent().add<&on_application_pause_listener>();
	SessionManager::OnApplicationQuitEvent().add<&save_last_confirmed_date>();
	NetworkStateManager::OnConnectedEvent.add<&on_network_connected_listener>();
	NetworkStateManager::on_date_set_event.add<&on_date_set_listener>();
	EngineEventManager::Instance().on_engine_update_event.add<&on_engine_update_listener>();
	StatusReport::subscribe(StatusReport::provider<&on_request_status_listener>());
	// Loaded before the first query, because on_date_set_listener compares the reply with it.
	LastConfirmedDate = TimeSaver::load_date(LAST_NETWORK_CONNECT_DATE_KEY, {});
	update_network_date();
}

HistoryBuffer& NetworkTime::NetworkDateHistory()
{
	static HistoryBuffer s_history(MAX_NUM_HISTORY, HISTORY_SAVE_KEY, '|');
	return s_history;
}

static double seconds_since_start() { return engine::Loop::current().time().unscaled_now; }

Date NetworkTime::ProjectedDate()
{
	if (!IsLoginDateSet()) return {};
	const double confirmed_at = TestTimeOfLastConfirmedDate.value_or(TimeOfLastConfirmedDate);
	// Whole seconds only: confirmed at 40.0 and read at 100.7 adds 60.
	return TestLastConfirmedDate.value_or(LastConfirmedDate)
	    .add_seconds(std::floor(seconds_since_start() - confirmed_at));
}

void NetworkTime::update_network_date()
{
	s_query_heartbeat = 0;
	if (NetworkStateManager::isConnected())
		NetworkStateManager::query_network_date();
	else if (on_date_query_fail_event.has_listeners())
		report_query_failure();
}

void NetworkTime::report_query_failure()
{
	// Cleared first, so listeners already see the date as unset; it also lets the update listener
	// query again.
	s_is_login_date_set = false;
	on_date_query_fail_event();
}

// A date that is not later may be a repeat of the last one. It is refused but still replaces the stored date,
// so that one date far in the future cannot block all correct dates.
void NetworkTime::on_date_set_listener(Date date)
{
	date = QVDateTime::NetworkTimeNow().value_or(date);
	s_query_heartbeat = 0;
	// With 12:00 stored, another 12:00 is refused and 12:01 is accepted.
	const bool is_later = date > LastConfirmedDate;
	LastConfirmedDate = date;
	if (!is_later) return report_query_failure();
	// The time and the flag must be set before saving, which writes nothing without the flag and
	// projects from this time.
	TimeOfLastConfirmedDate = seconds_since_start();
	s_is_login_date_set = true;
	save_last_confirmed_date();
	update_history();
	on_date_query_success_event(LastConfirmedDate);
}

void NetworkTime::on_network_connected_listener(bool is_connected)
{
	if (is_connected) update_network_date();
}

void NetworkTime::on_engine_update_listener(float delta)
{
	if (!NetworkStateManager::isConnected() || IsLoginDateSet()) return;
	// Adds up frame times to 120 seconds, then queries; update_network_date resets the sum, which
	// spaces out further attempts.
	if (s_query_heartbeat < REQUERY_SECONDS)
		s_query_heartbeat += delta;
	else
		update_network_date();
}

void NetworkTime::on_application_resume_listener(bool)
{
	s_is_login_date_set = false;
	update_network_date();
}

void NetworkTime::save_last_confirmed_date()
{
	// Saves the projected date, not the confirmed one: confirmed at 12:00 and closed 30 minutes
	// later stores 12:30, so the next start needs a later date than that.
	if (IsLoginDateSet()) TimeSaver::save_date(LAST_NETWORK_CONNECT_DATE_KEY, ProjectedDate());
}

void NetworkTime::update_history()
{
	const Date device = QVDateTime::UtcNow();
	std::string entry = "NetworkTime " + DateTimeUtilities::to_short_long_string(LastConfirmedDate) +
	                    " - DeviceTime: " + DateTimeUtilities::to_short_long_string(device);
	// Marks entries where the device clock is off by more than a minute in either direction: 3
	// minutes is bold, 30 seconds is not.
	if (std::abs((LastConfirmedDate - device).total_minutes()) > 1) entry = "<b>" + entry + "</b>";
	NetworkDateHistory().Add(std::move(entry));
}

StatusReport::Status NetworkTime::on_request_status_listener()
{
	std::string status = "\tNetwork Time History:\n";
	for (const std::string& entry : NetworkDateHistory())
		if (!entry.empty()) status += "\t\t" + entry + "\n";
	return {"Hadrix", "NetworkTime", status, {}};
}

} // namespace hadrix
