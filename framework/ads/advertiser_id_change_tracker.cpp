#include "framework/ads/advertiser_id_change_tracker.h"

#include "engine/system/preferences.h"
#include "engine/values/format.h"
#include "framework/accounts/user_ids.h"
#include "framework/ads/history_report.h"
#include "framework/runtime/lifecycle/engine_event_manager.h"
#include "framework/runtime/numbers/qv_date_time.h"

#include <cmath>
#include <cstdlib>

namespace hadrix {

using Tracker = AdvertiserIdChangeTracker;

// Returns a local date in the form "2026-03-04T12:00:00.0000000+01:00".
static std::string round_trip_text(engine::Date date)
{
	const auto offset = int32_t(std::lround((date - date.to_utc()).total_minutes()));
	return date.text("yyyy-MM-dd'T'HH:mm:ss.fffffff") + (offset < 0 ? "-" : "+") +
	       engine::format("{0:00}:{1:00}", std::abs(offset) / 60, std::abs(offset) % 60);
}

void Tracker::initialize()
{
	if (m_is_initialized) return;
	m_change_history.emplace(MAX_NUM_HISTORY, ADVERTISER_ID_CHANGE_HISTORY_SAVE_KEY, '|');
	m_last_advertiser_id = engine::Preferences::get_string(LAST_ADVERTISER_ID_SAVE_KEY);
	UserIDs::add_OnAdvertiserIDObtained([this](const std::string& id) { handle_advertiser_id_change(id); },
	                                    this);
	EngineEventManager::Instance().on_engine_pause_event.add<&Tracker::on_engine_pause_listener>(this);
	StatusReport::subscribe(StatusReport::provider<&Tracker::on_request_status_listener>(this));
	m_is_initialized = true;
}

std::vector<std::string> Tracker::ChangeHistory() const
{
	if (!m_change_history) return {};
	std::vector<std::string> entries = m_change_history->ToArray();
	std::erase(entries, ""); // a history that was never saved loads as one empty entry
	return entries;
}

void Tracker::handle_advertiser_id_change(const std::string& advertiser_id)
{
	if (!m_change_history || advertiser_id == m_last_advertiser_id) return;
	m_last_advertiser_id = advertiser_id;
	engine::Preferences::set_string(LAST_ADVERTISER_ID_SAVE_KEY, advertiser_id);
	m_change_history->Add(round_trip_text(QVDateTime::Now()) + " : " + advertiser_id);
}

void Tracker::on_engine_pause_listener(bool is_paused)
{
	if (!is_paused && UserIDs::IsAdvertiserIDObtained())
		handle_advertiser_id_change(*UserIDs::AdvertiserID());
}

StatusReport::Status Tracker::on_request_status_listener()
{
	return {
	    "Hadrix", MANAGER_OBJECT_NAME, history_report("AdvertiserID Change History:", *m_change_history), {}};
}

} // namespace hadrix
