// The framework's trusted clock: the date of the time servers, which no player can move.
#pragma once

#include "engine/core/event.h"
#include "engine/values/date.h"
#include "framework/runtime/collections/history_buffer.h"
#include "framework/runtime/diagnostics/status_report.h"

#include <optional>

namespace hadrix {

// A server date is accepted only if it is later than the previous one; it is then advanced by the program's
// running time. The date is queried again after each resume from the background.
class NetworkTime {
public:
	using Date = engine::Date;

	static constexpr const char* LAST_NETWORK_CONNECT_DATE_KEY = "NetworkStateManager::LastNetworkDate";
	static constexpr float REQUERY_SECONDS = 120;
	static constexpr int32_t MAX_NUM_HISTORY = 100;
	static constexpr const char* HISTORY_SAVE_KEY = "NetworkStateManager::NetworkDateHistory";

	static void initialize();
	static void update_network_date(); // raises the success or the fail event

	static Date ProjectedDate(); // the current network time; the default Date until a date is accepted
	static bool IsLoginDateSet() { return s_is_login_date_set || TestLastConfirmedDate; }
	static void set_IsLoginDateSet(bool is_set) { s_is_login_date_set = is_set; }
	static HistoryBuffer& NetworkDateHistory();

	static inline engine::Event<Date> on_date_query_success_event;
	static inline engine::Event<> on_date_query_fail_event; // no connection, or a date that was refused

	static inline Date LastConfirmedDate;
	static inline double TimeOfLastConfirmedDate = 0; // seconds since the start
	static inline std::optional<Date> TestLastConfirmedDate;
	static inline std::optional<double> TestTimeOfLastConfirmedDate;

	static void save_last_confirmed_date();
	static StatusReport::Status on_request_status_listener();

private:
	static void on_date_set_listener(Date date);
	static void on_network_connected_listener(bool is_connected);
	static void on_engine_update_listener(float delta);
	static void on_application_pause_listener(bool) { save_last_confirmed_date(); }
	static void on_application_resume_listener(bool);
	static void report_query_failure();
	static void update_history();

	static inline bool s_is_initialized = false;
	static inline bool s_is_login_date_set = false;
	static inline float s_query_heartbeat = 0;
};

} // namespace hadrix
