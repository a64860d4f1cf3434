// A timer that counts down to a date on the framework's clock.
#pragma once

#include "framework/services/timers/timer.h"

namespace hadrix {

class TimerDate : public Timer {
public:
	static constexpr const char* TIMER_TARGET_DATE_KEY = "TargetDate";

	TimerDate(std::string timer_id, TimeSpan duration, bool savable);
	TimerDate(std::string timer_id, Date target_date, bool persists);
	// Returns null if the saved state is missing or incomplete.
	static std::shared_ptr<TimerDate> load(const std::string& timer_id);

	TimeSpan TimeRemaining() const override; // negative once it has passed
	TimeSpan OriginalDuration() const override { return m_original_duration; }
	Date TargetDate() const override { return m_target_date; }

	void save() override;
	void clear() override;
	void reset() override;
	std::string text() const override { return Timer::text() + target_text(); }

	void advance_timer(Date date); // developer builds only

private:
	explicit TimerDate(std::string timer_id)
	    : Timer(std::move(timer_id), hadrix::TimerType::Date, /*persists=*/true)
	{}
	bool load_timer();

	Date m_target_date;
	TimeSpan m_original_duration;
};

} // namespace hadrix
