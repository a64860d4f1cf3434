#include "framework/services/timers/timer_manager.h"

#include "engine/core/developer_build.h"
#include "engine/system/preferences.h"
#include "framework/runtime/numbers/qv_date_time.h"
#include "framework/runtime/text/object_parser.h"
#include "framework/services/session/session_manager.h"

#include <sstream>

namespace hadrix {

using engine::Preferences;

static std::string list_key()
{
	return std::string(Timer::TIMER_PARENT_OBJECT_NAME) + "::" + TimerManager::TIMER_IDS_LIST_KEY;
}

void TimerManager::init()
{
	if (s_inited) return;
	s_inited = true;
	load_data();
	SessionManager::OnApplicationPauseEvent().add<&on_application_paused_listener>();
	SessionManager::OnApplicationQuitEvent().add<&save_data>();
}

void TimerManager::load_data()
{
	std::istringstream list(Preferences::get_string(list_key()));
	for (std::string entry; std::getline(list, entry, ',');) load_entry(entry);
}

static std::shared_ptr<Timer> load_timer(TimerType type, const std::string& timer_id)
{
	switch (type) {
	case TimerType::Stopwatch: return TimerStopwatch::load(timer_id);
	case TimerType::Date: return TimerDate::load(timer_id);
	case TimerType::Network: return TimerNetwork::load(timer_id);
	case TimerType::Daily: return TimerDaily::load(timer_id);
	}
	return nullptr;
}

// An entry is "<id>~<type number>". Malformed entries are skipped.
void TimerManager::load_entry(const std::string& entry)
{
	const size_t border = entry.find('~');
	if (border == 0 || border == entry.npos || border != entry.rfind('~')) return;
	const std::string timer_id = entry.substr(0, border);
	TimerType type;
	if (!ObjectParser::try_convert_to_enum(entry.substr(border + 1), type, /*show_errors=*/false)) return;
	if (s_timers.contains(timer_id)) return;
	if (std::shared_ptr<Timer> timer = load_timer(type, timer_id)) s_timers[timer_id] = std::move(timer);
}

void TimerManager::save_data()
{
	std::string list;
	for (const auto& [timer_id, timer] : s_timers) {
		if (!timer->IsPersistent()) continue;
		timer->save();
		if (!list.empty()) list += ',';
		list += timer_id + '~' + std::to_string(int32_t(timer->TimerType()));
	}
	Preferences::set_string(list_key(), list);
}

std::shared_ptr<Timer> TimerManager::add_timer(TimerType type, const std::string& timer_id, TimeSpan duration,
                                               TimeSpan alert_time, bool persistent, bool pausable,
                                               bool recurring, int32_t hour_utc, int32_t minute_utc,
                                               bool is_network_reliant)
{
	if (timer_id.empty() || (type != TimerType::Daily && duration <= TimeSpan{})) return nullptr;
	if (std::shared_ptr<Timer> timer = get_timer(timer_id)) return timer;
	std::shared_ptr<Timer> timer;
	switch (type) {
	case TimerType::Stopwatch:
		timer =
		    std::make_shared<TimerStopwatch>(timer_id, duration, alert_time, persistent, pausable, recurring);
		break;
	case TimerType::Date: timer = std::make_shared<TimerDate>(timer_id, duration, persistent); break;
	case TimerType::Network: timer = std::make_shared<TimerNetwork>(timer_id, duration); break;
	case TimerType::Daily:
		timer = std::make_shared<TimerDaily>(timer_id, hour_utc, minute_utc, is_network_reliant, recurring);
		break;
	default: return nullptr;
	}
	return s_timers[timer_id] = timer;
}

std::shared_ptr<TimerStopwatch> TimerManager::add_stopwatch_timer(const std::string& timer_id,
                                                                  TimeSpan duration, TimeSpan alert_time,
                                                                  bool persistent, bool pausable,
                                                                  bool recurring)
{
	return std::dynamic_pointer_cast<TimerStopwatch>(add_timer(
	    TimerType::Stopwatch, timer_id, duration, alert_time, persistent, pausable, recurring, 0, 0, false));
}

std::shared_ptr<TimerStopwatch> TimerManager::add_stopwatch_timer(const std::string& timer_id, Date target,
                                                                  TimeSpan alert_time, bool persistent,
                                                                  bool pausable, bool recurring)
{
	return add_stopwatch_timer(timer_id, target - QVDateTime::UtcNow(), alert_time, persistent, pausable,
	                           recurring);
}

std::shared_ptr<TimerDate> TimerManager::add_date_timer(const std::string& timer_id, Date target_date,
                                                        bool persistent)
{
	return std::dynamic_pointer_cast<TimerDate>(add_timer(TimerType::Date, timer_id,
	                                                      target_date - QVDateTime::UtcNow(), {}, persistent,
	                                                      true, false, 0, 0, false));
}

std::shared_ptr<TimerNetwork> TimerManager::add_network_timer(const std::string& timer_id, TimeSpan duration)
{
	return std::dynamic_pointer_cast<TimerNetwork>(
	    add_timer(TimerType::Network, timer_id, duration, {}, true, false, false, 0, 0, false));
}

std::shared_ptr<TimerDaily> TimerManager::add_daily_timer(const std::string& timer_id, int32_t hour_utc,
                                                          int32_t minute_utc, bool is_network_reliant,
                                                          bool recurring)
{
	return std::dynamic_pointer_cast<TimerDaily>(add_timer(
	    TimerType::Daily, timer_id, {}, {}, true, true, recurring, hour_utc, minute_utc, is_network_reliant));
}

std::shared_ptr<Timer> TimerManager::get_timer(const std::string& timer_id)
{
	const auto found = s_timers.find(timer_id);
	return found == s_timers.end() ? nullptr : found->second;
}

engine::TimeSpan TimerManager::get_time_remaining(const std::string& timer_id)
{
	const auto timer = get_timer(timer_id);
	return timer ? timer->TimeRemaining() : TimeSpan{};
}

engine::TimeSpan TimerManager::get_original_duration(const std::string& timer_id)
{
	const auto timer = get_timer(timer_id);
	return timer ? timer->OriginalDuration() : TimeSpan{};
}

engine::Date TimerManager::get_target_date(const std::string& timer_id)
{
	const auto timer = get_timer(timer_id);
	return timer ? timer->TargetDate() : QVDateTime::UtcNow();
}

void TimerManager::cancel_timer(const std::string& timer_id)
{
	const auto timer = get_timer(timer_id);
	if (!timer) return;
	timer->cancel();
	s_timers.erase(timer->TimerID());
}

void TimerManager::clear_timer(const std::string& timer_id)
{
	const auto timer = get_timer(timer_id);
	if (!timer) return;
	timer->clear();
	s_timers.erase(timer->TimerID());
}

void TimerManager::reset_timer(const std::string& timer_id)
{
	if (const auto timer = get_timer(timer_id)) timer->reset();
}

void TimerManager::pause_timers(bool paused)
{
	for (const auto& [timer_id, timer] : s_timers)
		if (const auto stopwatch = std::dynamic_pointer_cast<TimerStopwatch>(timer))
			stopwatch->pause_timer(paused);
}

void TimerManager::force_load_timers()
{
	if (engine::is_developer_build()) load_data();
}

void TimerManager::non_destructive_clear_timer_tracker()
{
	if (engine::is_developer_build()) s_timers.clear();
}

} // namespace hadrix
