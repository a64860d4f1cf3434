#include "framework/services/timers/timer_network.h"

#include "engine/core/developer_build.h"
#include "engine/system/preferences.h"
#include "framework/runtime/lifecycle/engine_event_manager.h"
#include "framework/runtime/numbers/time_saver.h"
#include "framework/services/session/network_time.h"

namespace hadrix {

TimerNetwork::TimerNetwork(std::string timer_id, TimeSpan duration) : TimerNetwork(std::move(timer_id))
{
	m_original_duration = duration;
	if (NetworkTime::IsLoginDateSet()) set_target(NetworkTime::ProjectedDate());
	init();
	save();
}

std::shared_ptr<TimerNetwork> TimerNetwork::load(const std::string& timer_id)
{
	std::shared_ptr<TimerNetwork> timer(new TimerNetwork(timer_id));
	if (!timer->load_timer()) return nullptr;
	timer->init();
	return timer;
}

void TimerNetwork::init()
{
	EngineEventManager::Instance().on_engine_update_event.add<&TimerNetwork::on_engine_update_listener>(this);
	NetworkTime::on_date_query_success_event.add<&TimerNetwork::on_network_date_update_listener>(this);
	if (!NetworkTime::IsLoginDateSet())
		NetworkTime::update_network_date();
	else if (m_target_date == UNKNOWN)
		set_target(NetworkTime::LastConfirmedDate);
}

void TimerNetwork::set_target(Date from)
{
	m_target_date = from + m_original_duration;
	on_timer_target_set_event(TimerID(), m_target_date);
}

engine::TimeSpan TimerNetwork::TimeRemaining() const { return m_target_date - NetworkTime::ProjectedDate(); }

void TimerNetwork::save()
{
	TimeSaver::save_time_span(build_save_key(TIMER_ORIGINAL_DURATION_KEY), m_original_duration);
	TimeSaver::save_date(build_save_key(TIMER_TARGET_NETWORK_DATE_KEY), m_target_date);
	engine::Preferences::set_int(build_save_key(TIMER_COMPLETE_KEY), m_timer_finished);
}

bool TimerNetwork::load_timer()
{
	m_original_duration = TimeSaver::load_time_span(build_save_key(TIMER_ORIGINAL_DURATION_KEY), {});
	m_target_date = TimeSaver::load_date(build_save_key(TIMER_TARGET_NETWORK_DATE_KEY), {});
	m_timer_finished = engine::Preferences::get_int(build_save_key(TIMER_COMPLETE_KEY)) == 1;
	return m_original_duration != TimeSpan{} && !m_target_date.is_none();
}

void TimerNetwork::clear()
{
	TimeSaver::delete_data(build_save_key(TIMER_ORIGINAL_DURATION_KEY));
	TimeSaver::delete_data(build_save_key(TIMER_TARGET_NETWORK_DATE_KEY));
	EngineEventManager::Instance().on_engine_update_event.remove<&TimerNetwork::on_engine_update_listener>(
	    this);
	NetworkTime::on_date_query_success_event.remove<&TimerNetwork::on_network_date_update_listener>(this);
}

void TimerNetwork::reset()
{
	const auto alive = keep_alive();
	if (NetworkTime::IsLoginDateSet())
		set_target(NetworkTime::LastConfirmedDate);
	else
		m_target_date = UNKNOWN;
	m_timer_finished = false;
	on_timer_reset_event(TimerID());
}

void TimerNetwork::on_network_date_update_listener(Date date)
{
	const auto alive = keep_alive();
	if (m_target_date == UNKNOWN) set_target(date);
	if (m_timer_finished || TimeRemaining() > TimeSpan{}) return;
	m_timer_finished = true;
	on_timer_finished_event(TimerID());
}

// Queries the network date once the elapsed time reaches the remaining time.
void TimerNetwork::on_engine_update_listener(float delta)
{
	if (!NetworkTime::IsLoginDateSet()) return;
	const double remaining = TimeRemaining().total_seconds();
	if (remaining <= 0) {
		// Only a confirmed date finishes the timer, so it asks until one arrives.
		m_requery_countdown -= delta;
		if (m_timer_finished || m_requery_countdown > 0) return;
		m_requery_countdown = REQUERY_INTERVAL;
		return NetworkTime::update_network_date();
	}
	m_requery_countdown = 0;
	if (remaining <= m_internal_update_timer) return;
	m_internal_update_timer += delta;
	if (remaining <= m_internal_update_timer) NetworkTime::update_network_date();
}

void TimerNetwork::advance_timer(Date date)
{
	if (engine::is_developer_build()) m_target_date = date;
}

void TimerNetwork::fake_time_passage(float seconds)
{
	if (engine::is_developer_build()) on_engine_update_listener(seconds);
}

} // namespace hadrix
