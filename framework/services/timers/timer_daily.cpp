#include "framework/services/timers/timer_daily.h"

#include "engine/core/developer_build.h"
#include "engine/system/preferences.h"
#include "engine/values/format.h"
#include "framework/runtime/lifecycle/engine_event_manager.h"
#include "framework/runtime/numbers/date_time_utilities.h"
#include "framework/runtime/numbers/qv_date_time.h"
#include "framework/runtime/numbers/time_saver.h"
#include "framework/services/session/network_time.h"

#include <algorithm>

namespace hadrix {

using engine::Preferences;

static engine::Event<float>& frames() { return EngineEventManager::Instance().on_engine_update_event; }
static engine::Event<engine::Date>& network_dates() { return NetworkTime::on_date_query_success_event; }

TimerDaily::TimerDaily(std::string timer_id, int32_t hour_utc, int32_t minute_utc, bool is_network_reliant,
                       bool recurring)
    : TimerDaily(std::move(timer_id))
{
	m_is_network_reliant = is_network_reliant;
	m_recurring = recurring;
	m_active = true;
	set_time(hour_utc, minute_utc);
	reset_internal();
	save();
}

std::shared_ptr<TimerDaily> TimerDaily::load(const std::string& timer_id)
{
	std::shared_ptr<TimerDaily> timer(new TimerDaily(timer_id));
	timer->load_timer();
	return timer;
}

void TimerDaily::set_time(int32_t hour_utc, int32_t minute_utc)
{
	m_hour_utc = hour_utc % 24;
	m_minute_utc = minute_utc % 60;
}

engine::TimeSpan TimerDaily::TimeRemaining() const
{
	if (m_target_date.is_none()) return {};
	return m_target_date - (m_is_network_reliant ? NetworkTime::ProjectedDate() : QVDateTime::UtcNow());
}

void TimerDaily::initialize_target_date(Date current)
{
	m_target_date = current.midnight().add_seconds(m_hour_utc * 3600 + m_minute_utc * 60);
	if (m_target_date < current) m_target_date = m_target_date.add_days(1);
	m_original_duration = m_target_date - current;
}

void TimerDaily::reset_target_date(Date current)
{
	m_target_date = m_target_date.add_days(1);
	m_original_duration = m_target_date - current;
}

void TimerDaily::deactivate()
{
	m_active = false;
	m_target_date = {};
	m_original_duration = {};
	m_requery_countdown = 0;
	unhook();
}

void TimerDaily::unhook()
{
	frames().remove<&TimerDaily::on_engine_update_non_network_listener>(this);
	frames().remove<&TimerDaily::on_engine_update_network_listener>(this);
	network_dates().remove<&TimerDaily::on_first_date_query_success_listener>(this);
	network_dates().remove<&TimerDaily::on_date_query_success_listener>(this);
}

void TimerDaily::reset()
{
	if (m_active) return;
	const auto alive = keep_alive();
	m_active = true;
	reset_internal();
	on_timer_reset_event(TimerID());
}

void TimerDaily::reset_internal()
{
	if (m_is_network_reliant) {
		network_dates().add<&TimerDaily::on_first_date_query_success_listener>(this);
		NetworkTime::update_network_date();
	} else {
		initialize_target_date(QVDateTime::UtcNow());
		frames().add<&TimerDaily::on_engine_update_non_network_listener>(this);
	}
}

void TimerDaily::cancel()
{
	deactivate();
	Timer::cancel();
}

bool TimerDaily::reschedule_or_deactivate(Date now)
{
	if (m_recurring)
		reset_target_date(now);
	else
		deactivate();
	return m_recurring;
}

// After several days away, the timer fires once per frame until its target is in the future again.
void TimerDaily::on_engine_update_non_network_listener(float)
{
	const Date now = QVDateTime::UtcNow();
	if (m_target_date > now) return;
	const auto alive = keep_alive();
	reschedule_or_deactivate(now);
	on_timer_finished_event(TimerID());
}

void TimerDaily::on_first_date_query_success_listener(Date date)
{
	network_dates().remove<&TimerDaily::on_first_date_query_success_listener>(this);
	initialize_target_date(date);
	refresh_and_begin_poll(date);
	network_dates().add<&TimerDaily::on_date_query_success_listener>(this);
}

void TimerDaily::refresh_and_begin_poll(Date date)
{
	m_requery_countdown =
	    std::max(float((m_target_date - date).total_seconds() / 2), MINIMUM_REQUERY_INTERVAL);
	frames().add<&TimerDaily::on_engine_update_network_listener>(this);
}

void TimerDaily::on_engine_update_network_listener(float delta)
{
	m_requery_countdown -= delta;
	if (m_requery_countdown > 0) return;
	m_requery_countdown = 0;
	frames().remove<&TimerDaily::on_engine_update_network_listener>(this);
	NetworkTime::update_network_date();
}

void TimerDaily::on_date_query_success_listener(Date date)
{
	m_requery_countdown = 0;
	frames().remove<&TimerDaily::on_engine_update_network_listener>(this);
	if (m_target_date > date) return refresh_and_begin_poll(date);
	const auto alive = keep_alive();
	if (reschedule_or_deactivate(date)) refresh_and_begin_poll(date);
	on_timer_finished_event(TimerID());
}

void TimerDaily::save()
{
	Preferences::set_int(build_save_key(TIMER_HOUR_UTC_KEY), m_hour_utc);
	Preferences::set_int(build_save_key(TIMER_MINUTE_UTC_KEY), m_minute_utc);
	Preferences::set_int(build_save_key(TIMER_IS_NETWORK_RELIANT_KEY), m_is_network_reliant);
	Preferences::set_int(build_save_key(TIMER_RECURRING_KEY), m_recurring);
	Preferences::set_int(build_save_key(TIMER_ACTIVE_KEY), m_active);
	TimeSaver::save_date(build_save_key(TIMER_TARGET_DATE_KEY), m_target_date);
	TimeSaver::save_time_span(build_save_key(TIMER_ORIGINAL_DURATION_KEY), m_original_duration);
}

void TimerDaily::load_timer()
{
	m_hour_utc = Preferences::get_int(build_save_key(TIMER_HOUR_UTC_KEY));
	m_minute_utc = Preferences::get_int(build_save_key(TIMER_MINUTE_UTC_KEY));
	m_is_network_reliant = Preferences::get_int(build_save_key(TIMER_IS_NETWORK_RELIANT_KEY)) == 1;
	m_recurring = Preferences::get_int(build_save_key(TIMER_RECURRING_KEY)) == 1;
	m_active = Preferences::get_int(build_save_key(TIMER_ACTIVE_KEY)) == 1;
	m_target_date = TimeSaver::load_date(build_save_key(TIMER_TARGET_DATE_KEY), {});
	m_original_duration = TimeSaver::load_time_span(build_save_key(TIMER_ORIGINAL_DURATION_KEY), {});
	if (!m_active) return;
	if (m_target_date.is_none()) return reset_internal();
	if (m_is_network_reliant) {
		network_dates().add<&TimerDaily::on_date_query_success_listener>(this);
		NetworkTime::update_network_date();
	} else
		frames().add<&TimerDaily::on_engine_update_non_network_listener>(this);
}

void TimerDaily::clear()
{
	for (const char* member :
	     {TIMER_HOUR_UTC_KEY, TIMER_MINUTE_UTC_KEY, TIMER_IS_NETWORK_RELIANT_KEY, TIMER_RECURRING_KEY,
	      TIMER_ACTIVE_KEY, TIMER_TARGET_DATE_KEY, TIMER_ORIGINAL_DURATION_KEY})
		Preferences::remove(build_save_key(member));
}

std::string TimerDaily::text() const
{
	return engine::format("{0}, DailyTimeUTC={1:00}:{2:00}, IsNetworkReliant={3}, Recurring={4}, Active={5}, "
	                      "TargetDate={6}, OriginalDuration={7}",
	                      Timer::text(), m_hour_utc, m_minute_utc, m_is_network_reliant, m_recurring,
	                      m_active, DateTimeUtilities::to_short_long_string(m_target_date),
	                      m_original_duration.text());
}

void TimerDaily::set_desired_target_time(int32_t hour_utc, int32_t minute_utc)
{
	if (!engine::is_developer_build()) return;
	set_time(hour_utc, minute_utc);
	initialize_target_date(QVDateTime::UtcNow());
}

void TimerDaily::force_daily_timer_reset()
{
	if (!engine::is_developer_build()) return;
	deactivate();
	reset();
}

void TimerDaily::fake_time_passage(TimeSpan span)
{
	if (!engine::is_developer_build() || m_is_network_reliant) return;
	m_target_date = m_target_date - span;
	on_engine_update_non_network_listener(0);
}

} // namespace hadrix
