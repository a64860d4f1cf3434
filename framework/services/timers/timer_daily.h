// Fires at a time of the day in UTC, every day or once.
#pragma once

#include "framework/services/timers/timer.h"

namespace hadrix {

// Uses QVDateTime or, if network reliant, the network date, which is queried more often as the target
// approaches. A one-shot timer is inactive after firing until it is reset.
class TimerDaily : public Timer {
public:
	static constexpr const char* TIMER_HOUR_UTC_KEY = "Hour";
	static constexpr const char* TIMER_MINUTE_UTC_KEY = "Minute";
	static constexpr const char* TIMER_RECURRING_KEY = "Recurring";
	static constexpr const char* TIMER_IS_NETWORK_RELIANT_KEY = "IsNetworkReliant";
	static constexpr const char* TIMER_ACTIVE_KEY = "Active";
	static constexpr const char* TIMER_TARGET_DATE_KEY = "TargetDate";
	static constexpr float MINIMUM_REQUERY_INTERVAL = 5; // seconds

	static inline engine::Event<const std::string& /*id*/> on_timer_finished_event;

	TimerDaily(std::string timer_id, int32_t hour_utc, int32_t minute_utc, bool is_network_reliant,
	           bool recurring);
	static std::shared_ptr<TimerDaily> load(const std::string& timer_id); // inactive if nothing is saved

	bool IsNetworkReliant() const override { return m_is_network_reliant; }
	TimeSpan TimeRemaining() const override;
	TimeSpan OriginalDuration() const override { return m_original_duration; }
	Date TargetDate() const override { return m_target_date; } // the default Date while inactive

	void save() override;
	void clear() override;
	void reset() override; // does nothing unless the timer is inactive
	void cancel() override;
	std::string text() const override;

	// These work only in developer builds.
	void set_desired_target_time(int32_t hour_utc, int32_t minute_utc);
	void force_daily_timer_reset();
	void fake_time_passage(TimeSpan span);

private:
	explicit TimerDaily(std::string timer_id)
	    : Timer(std::move(timer_id), hadrix::TimerType::Daily, /*persists=*/true)
	{}
	void load_timer();
	void reset_internal();
	void set_time(int32_t hour_utc, int32_t minute_utc);
	void initialize_target_date(Date current);
	void reset_target_date(Date current);
	// Reschedules a recurring timer and returns true; deactivates a one-shot timer and returns false.
	bool reschedule_or_deactivate(Date now);
	void refresh_and_begin_poll(Date date);
	void deactivate();
	void unhook();

	void on_engine_update_non_network_listener(float);
	void on_engine_update_network_listener(float delta);
	void on_first_date_query_success_listener(Date date);
	void on_date_query_success_listener(Date date);

	int32_t m_hour_utc = 0;
	int32_t m_minute_utc = 0;
	bool m_is_network_reliant = false;
	bool m_recurring = false;
	bool m_active = false;
	Date m_target_date;
	TimeSpan m_original_duration;
	float m_requery_countdown = 0; // seconds
};

} // namespace hadrix
