// Counts a duration down while the game runs, once or again and again.
#pragma once

#include "framework/services/timers/timer_duration.h"

namespace hadrix {

class TimerStopwatch : public TimerDuration {
public:
	static constexpr const char* TIMER_ALERT_TIME_KEY = "AlertTime";
	static constexpr const char* TIMER_ALERT_FIRED_KEY = "AlertFired";

	static inline engine::Event<const std::string& /*id*/, float /*seconds remaining*/> on_time_updated_event;
	static inline engine::Event<const std::string&> on_timer_finished_event;
	static inline engine::Event<const std::string&> on_timer_alert_reached_event;

	// The alert event is raised when alert_time remains. There is no alert if alert_time is zero or not
	// shorter than the duration.
	TimerStopwatch(std::string timer_id, TimeSpan duration, TimeSpan alert_time, bool persists, bool pausable,
	               bool recurring);
	TimerStopwatch(std::string timer_id, Date target, TimeSpan alert_time, bool persists, bool pausable,
	               bool recurring);
	// Returns null if the saved state is missing or incomplete.
	static std::shared_ptr<TimerStopwatch> load(const std::string& timer_id);

	void save() override;
	void clear() override;
	void reset() override;
	std::string text() const override;

	// These work only in developer builds.
	void set_desired_remaining_time(float seconds);
	void fake_time_passage(float seconds);

private:
	explicit TimerStopwatch(std::string timer_id)
	    : TimerDuration(std::move(timer_id), TimerType::Stopwatch, /*persists=*/true)
	{}
	void init();
	bool load_timer();
	void on_engine_update_listener(float delta);

	float m_alert_time = 0; // seconds
	bool m_alert_has_fired = false;
};

} // namespace hadrix
