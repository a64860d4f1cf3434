#include "framework/services/timers/timer_date.h"

#include "engine/core/developer_build.h"
#include "framework/runtime/numbers/qv_date_time.h"
#include "framework/runtime/numbers/time_saver.h"

namespace hadrix {

TimerDate::TimerDate(std::string timer_id, TimeSpan duration, bool savable)
    : TimerDate(std::move(timer_id), QVDateTime::UtcNow() + duration, savable)
{}

TimerDate::TimerDate(std::string timer_id, Date target_date, bool persists)
    : Timer(std::move(timer_id), hadrix::TimerType::Date, persists),
      m_target_date(target_date),
      m_original_duration(TimeRemaining())
{
	save();
}

std::shared_ptr<TimerDate> TimerDate::load(const std::string& timer_id)
{
	std::shared_ptr<TimerDate> timer(new TimerDate(timer_id));
	return timer->load_timer() ? timer : nullptr;
}

engine::TimeSpan TimerDate::TimeRemaining() const { return m_target_date - QVDateTime::UtcNow(); }

void TimerDate::save()
{
	if (!IsPersistent()) return;
	TimeSaver::save_time_span(build_save_key(TIMER_ORIGINAL_DURATION_KEY), m_original_duration);
	TimeSaver::save_date(build_save_key(TIMER_TARGET_DATE_KEY), m_target_date);
}

bool TimerDate::load_timer()
{
	m_original_duration = TimeSaver::load_time_span(build_save_key(TIMER_ORIGINAL_DURATION_KEY), {});
	m_target_date = TimeSaver::load_date(build_save_key(TIMER_TARGET_DATE_KEY), {});
	return m_original_duration != TimeSpan{} && !m_target_date.is_none();
}

void TimerDate::clear()
{
	TimeSaver::delete_data(build_save_key(TIMER_ORIGINAL_DURATION_KEY));
	TimeSaver::delete_data(build_save_key(TIMER_TARGET_DATE_KEY));
}

void TimerDate::reset()
{
	m_target_date = QVDateTime::UtcNow() + m_original_duration;
	on_timer_reset_event(TimerID());
}

void TimerDate::advance_timer(Date date)
{
	if (engine::is_developer_build()) m_target_date = date;
}

} // namespace hadrix
