#include "framework/services/timers/timer.h"

#include "engine/values/format.h"
#include "framework/runtime/numbers/date_time_utilities.h"

namespace hadrix {

Timer::Timer(std::string timer_id, hadrix::TimerType timer_type, bool persists)
    : m_timer_id(std::move(timer_id)), m_timer_type(timer_type), m_timer_persists(persists)
{}

std::string Timer::build_save_key() const
{
	return std::string(TIMER_PARENT_OBJECT_NAME) + "::Timer_" + m_timer_id;
}

void Timer::cancel()
{
	const auto alive = keep_alive();
	clear();
	on_timer_cancelled_event(m_timer_id);
}

std::string Timer::text() const
{
	return engine::format("Type<Hadrix.Timer{0}>: ID={1}, TimeRemaining={2}, Savable={3}",
	                      engine::name_of(m_timer_type), m_timer_id, TimeRemaining().text(),
	                      m_timer_persists);
}

std::string Timer::target_text() const
{
	return engine::format(", CurrentTargetDate{0}, OriginalDuration={1}s, RemainingDuration={2}s",
	                      DateTimeUtilities::to_short_long_string(TargetDate()),
	                      OriginalDuration().total_seconds(), TimeRemaining().total_seconds());
}

} // namespace hadrix
