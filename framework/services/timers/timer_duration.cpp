#include "framework/services/timers/timer_duration.h"

#include "engine/values/format.h"
#include "framework/runtime/numbers/qv_date_time.h"

namespace hadrix {

engine::Date TimerDuration::TargetDate() const { return QVDateTime::UtcNow() + TimeRemaining(); }

std::string TimerDuration::text() const
{
	const std::string text =
	    Timer::text() +
	    engine::format(", Pausable={0}, Recurring{1}, OriginalDuration={2}s, RemainingDuration={3}s",
	                   m_timer_pausable, m_timer_recurring, m_original_duration, float(m_remaining_duration));
	return m_timer_pausable ? text + engine::format(", Paused={0}", m_paused) : text;
}

} // namespace hadrix
