// The framework's timers by id.
#pragma once

#include "framework/services/timers/timer_daily.h"
#include "framework/services/timers/timer_date.h"
#include "framework/services/timers/timer_network.h"
#include "framework/services/timers/timer_stopwatch.h"

#include <map>

namespace hadrix {

// Adding a timer with an id in use returns the existing timer, even if it has finished; the typed add_*
// functions return null if that timer has another type. An empty id, or no time left to wait, also returns
// null. Timers whose ids contain "," or "~" are not restored.
class TimerManager {
public:
	using Date = engine::Date;
	using TimeSpan = engine::TimeSpan;

	static constexpr const char* TIMER_IDS_LIST_KEY = "CurrentTimerIds";

	static void init(); // restores saved timers; from then on they are saved on pause and quit
	static void load_data();
	static void save_data();

	static std::shared_ptr<Timer> add_timer(TimerType type, const std::string& timer_id, TimeSpan duration,
	                                        TimeSpan alert_time, bool persistent, bool pausable,
	                                        bool recurring, int32_t hour_utc, int32_t minute_utc,
	                                        bool is_network_reliant);
	static std::shared_ptr<TimerStopwatch> add_stopwatch_timer(const std::string& timer_id, TimeSpan duration,
	                                                           TimeSpan alert_time, bool persistent,
	                                                           bool pausable, bool recurring);
	static std::shared_ptr<TimerStopwatch> add_stopwatch_timer(const std::string& timer_id, Date target,
	                                                           TimeSpan alert_time, bool persistent,
	                                                           bool pausable, bool recurring);
	static std::shared_ptr<TimerDate> add_date_timer(const std::string& timer_id, Date target_date,
	                                                 bool persistent);
	static std::shared_ptr<TimerNetwork> add_network_timer(const std::string& timer_id, TimeSpan duration);
	static std::shared_ptr<TimerDaily> add_daily_timer(const std::string& timer_id, int32_t hour_utc,
	                                                   int32_t minute_utc, bool is_network_reliant,
	                                                   bool recurring);

	// For an unknown id these return null, a zero span or the current date.
	static std::shared_ptr<Timer> get_timer(const std::string& timer_id);
	static TimeSpan get_time_remaining(const std::string& timer_id);
	static TimeSpan get_original_duration(const std::string& timer_id);
	static Date get_target_date(const std::string& timer_id);

	static void cancel_timer(const std::string& timer_id);
	static void clear_timer(const std::string& timer_id); // raises no event
	static void reset_timer(const std::string& timer_id);
	static void pause_timers(bool paused); // affects only pausable timers

	// Places for a breakpoint while debugging timers. They write nothing.
	static void log_detailed_output() {}
	static void log_detailed_output(const std::string& /*timer_id*/) {}

	// These work only in developer builds.
	static void force_load_timers();
	static void non_destructive_clear_timer_tracker();

private:
	static void load_entry(const std::string& entry);
	static void on_application_paused_listener(bool) { save_data(); }

	static inline auto& s_timers = *new std::map<std::string, std::shared_ptr<Timer>>; // never freed
	static inline bool s_inited = false;
};

} // namespace hadrix
