// Fires once when the time servers' date has moved on by a duration.
#pragma once

#include "framework/services/timers/timer.h"

namespace hadrix {

// TargetDate() is the maximum date until the first network date arrives.
class TimerNetwork : public Timer {
public:
	static constexpr const char* TIMER_TARGET_NETWORK_DATE_KEY = "TargetNetworkDate";
	static constexpr const char* TIMER_COMPLETE_KEY = "TimerComplete";

	static inline engine::Event<const std::string& /*id*/> on_timer_finished_event;
	static inline engine::Event<const std::string&, Date> on_timer_target_set_event;

	TimerNetwork(std::string timer_id, TimeSpan duration);
	// Returns null if the saved state is missing or incomplete.
	static std::shared_ptr<TimerNetwork> load(const std::string& timer_id);

	TimeSpan TimeRemaining() const override;
	TimeSpan OriginalDuration() const override { return m_original_duration; }
	Date TargetDate() const override { return m_target_date; }

	void save() override;
	void clear() override;
	void reset() override; // lets the timer fire again
	std::string text() const override { return Timer::text() + target_text(); }

	// These work only in developer builds.
	void advance_timer(Date date);
	void fake_time_passage(float seconds);

private:
	explicit TimerNetwork(std::string timer_id)
	    : Timer(std::move(timer_id), hadrix::TimerType::Network, /*persists=*/true)
	{}
	void init();
	bool load_timer();
	void set_target(Date from);
	void on_engine_update_listener(float delta);
	void on_network_date_update_listener(Date date);

	static constexpr Date UNKNOWN{Date::MAX_TICKS};
	Date m_target_date = UNKNOWN;
	TimeSpan m_original_duration;
	static constexpr float REQUERY_INTERVAL = 5; // seconds between queries once the target is reached
	double m_internal_update_timer = 0;          // seconds since the timer was created
	float m_requery_countdown = 0;               // seconds
	bool m_timer_finished = false;
};

} // namespace hadrix
