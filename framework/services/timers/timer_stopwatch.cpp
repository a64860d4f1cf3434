#include "framework/services/timers/timer_stopwatch.h"

#include "engine/core/developer_build.h"
#include "engine/system/preferences.h"
#include "engine/values/format.h"
#include "framework/runtime/lifecycle/engine_event_manager.h"
#include "framework/runtime/numbers/qv_date_time.h"
#include "framework/runtime/text/mini_json_extensions.h"

namespace hadrix {

using engine::Preferences;

TimerStopwatch::TimerStopwatch(std::string timer_id, TimeSpan duration, TimeSpan alert_time, bool persists,
                               bool pausable, bool recurring)
    : TimerDuration(std::move(timer_id), hadrix::TimerType::Stopwatch, persists)
{
	m_remaining_duration = m_original_duration = float(duration.total_seconds());
	m_timer_pausable = pausable;
	m_timer_recurring = recurring;
	const float alert = float(alert_time.total_seconds());
	m_alert_time = alert < m_remaining_duration ? alert : 0;
	init();
	save();
}

TimerStopwatch::TimerStopwatch(std::string timer_id, Date target, TimeSpan alert_time, bool persists,
                               bool pausable, bool recurring)
    : TimerStopwatch(std::move(timer_id), target - QVDateTime::UtcNow(), alert_time, persists, pausable,
                     recurring)
{}

std::shared_ptr<TimerStopwatch> TimerStopwatch::load(const std::string& timer_id)
{
	std::shared_ptr<TimerStopwatch> timer(new TimerStopwatch(timer_id));
	if (!timer->load_timer()) return nullptr;
	timer->init();
	return timer;
}

void TimerStopwatch::init()
{
	EngineEventManager::Instance().on_engine_update_event.add<&TimerStopwatch::on_engine_update_listener>(
	    this);
}

void TimerStopwatch::save()
{
	if (!IsPersistent()) return;
	const engine::ValueMap record = {{TIMER_ORIGINAL_DURATION_KEY, m_original_duration},
	                                 {TIMER_REMAINING_DURATION_KEY, float(m_remaining_duration)},
	                                 {TIMER_ALERT_TIME_KEY, m_alert_time},
	                                 {TIMER_ALERT_FIRED_KEY, m_alert_has_fired},
	                                 {TIMER_RECURRING_KEY, m_timer_recurring},
	                                 {TIMER_PAUSABLE_KEY, m_timer_pausable}};
	Preferences::set_string(build_save_key(), MiniJsonExtensions::to_json(record).value_or(""));
}

template<class Stored, class T> static bool read(const engine::Value& record, const char* key, T& value)
{
	const Stored* const stored = record[key].get_if<Stored>();
	if (stored) value = T(*stored);
	return stored;
}

bool TimerStopwatch::load_timer()
{
	const engine::Value record = JSONUtility::decode_json(Preferences::get_string(build_save_key()));
	return read<double>(record, TIMER_ORIGINAL_DURATION_KEY, m_original_duration) &&
	       read<double>(record, TIMER_REMAINING_DURATION_KEY, m_remaining_duration) &&
	       read<double>(record, TIMER_ALERT_TIME_KEY, m_alert_time) &&
	       read<bool>(record, TIMER_ALERT_FIRED_KEY, m_alert_has_fired) &&
	       read<bool>(record, TIMER_RECURRING_KEY, m_timer_recurring) &&
	       read<bool>(record, TIMER_PAUSABLE_KEY, m_timer_pausable);
}

void TimerStopwatch::clear()
{
	Preferences::remove(build_save_key());
	EngineEventManager::Instance().on_engine_update_event.remove<&TimerStopwatch::on_engine_update_listener>(
	    this);
}

void TimerStopwatch::reset()
{
	const auto alive = keep_alive();
	m_remaining_duration = m_original_duration;
	m_alert_has_fired = false;
	on_timer_reset_event(TimerID());
}

void TimerStopwatch::on_engine_update_listener(float delta)
{
	if (m_paused || m_remaining_duration <= 0) return;
	const auto alive = keep_alive();
	m_remaining_duration -= delta;
	on_time_updated_event(TimerID(), float(m_remaining_duration));
	if (m_remaining_duration <= 0) {
		on_timer_finished_event(TimerID());
		if (m_timer_recurring)
			reset();
		else
			m_remaining_duration = 0;
	} else if (!m_alert_has_fired && m_remaining_duration <= m_alert_time) {
		m_alert_has_fired = true;
		on_timer_alert_reached_event(TimerID());
	}
}

std::string TimerStopwatch::text() const
{
	return TimerDuration::text() + engine::format(", Alerts At {0}s remaining", m_alert_time);
}

void TimerStopwatch::set_desired_remaining_time(float seconds)
{
	if (engine::is_developer_build()) m_remaining_duration = seconds;
}

void TimerStopwatch::fake_time_passage(float seconds)
{
	if (engine::is_developer_build()) on_engine_update_listener(seconds);
}

} // namespace hadrix
