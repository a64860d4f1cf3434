/*
 * Moves notifications both ways between the game and the device plugin. Delivered ones come back
 * as maps, become records, are counted and tracked, and go out through the processed event. For
 * scheduling, the scheduler turns the wanted records into the final ones, and their JSON texts go
 * to the plugin as one batch.
 */
#include "framework/device/notifications/local_notifications_handler.h"

#include "framework/device/notifications/local_notification_scheduler.h"
#include "framework/device/notifications/local_notifications_native.h"
#include "framework/device/notifications/local_notifications_settings.h"
#include "framework/runtime/diagnostics/debug_manager.h"
#include "framework/runtime/lifecycle/engine_event_manager.h"
#include "framework/runtime/numbers/qv_date_time.h"
#include "framework/runtime/text/json_formatter.h"
#include "framework/services/metrics/metrics.h"
#include "framework/services/metrics/metrics_keys.h"

#include <utility>

namespace hadrix {

void LocalNotificationsHandler::initialize()
{
	// The flag is set before the work starts, so a repeated or nested call can't subscribe the
	// pause listener twice.
	if (std::exchange(m_is_initialized, true)) return;
	LocalNotificationsNative::initialize();
	EngineEventManager::Instance().on_engine_pause_event.add<&on_engine_pause_listener>();
	// Raises the processed event before it returns, so a listener added after initialize() misses
	// the first batch.
	process_notifications();
}

void LocalNotificationsHandler::on_engine_pause_listener(bool is_paused)
{
	if (!is_paused) Instance().process_notifications();
}

std::optional<LocalNotificationData>
LocalNotificationsHandler::process_notification_from_custom_data(const engine::ValueMap& received)
{
	if (received.empty()) return {};
	return LocalNotificationData::from_received(received);
}

void LocalNotificationsHandler::process_notifications()
{
	using Keys = MetricsKeysLocalNotifications;
	const std::vector<engine::ValueMap> delivered =
	    LocalNotificationsNative::get_received_local_notifications();
	// Continues the stored count. With 2 stored, and 3 delivered of which one fired yesterday, 4
	// is saved.
	int32_t num_fired_today = LocalNotificationScheduler::retrieve_fired_notifications_info().num_fired_today;
	const engine::Date today = QVDateTime::Today();
	LocalNotificationList processed;
	for (const engine::ValueMap& received : delivered) {
		const std::optional<LocalNotificationData> record = process_notification_from_custom_data(received);
		if (!record) continue;
		if (record->FireTime.midnight() == today) ++num_fired_today;
		if (record->WasPressed)
			Metrics::track_event_normal(MetricEventData(
			    Keys::EVENT_NOTIFICATION_PRESSED, engine::ValueMap{{Keys::PARAM_TYPE, record->Identifier}}));
		processed.push_back(*record);
	}
	// Tomorrow is derived from the same `today` that the loop compared with, so a midnight passing
	// meanwhile can't mix two days.
	LocalNotificationScheduler::update_fired_notifications_info(num_fired_today, today.add_days(1));
	// Comes after the read and before the event: a listener may schedule new notifications, and
	// clearing later would cancel those too.
	clear_all_notifications();
	on_notifications_processed_event(processed);
}

void LocalNotificationsHandler::schedule_notifications(const LocalNotificationList& notifications,
                                                       std::optional<engine::Date> forced_start_date)
{
	// An empty list stops here too and cancels nothing.
	if (!LocalNotificationsSettings::NotificationsEnabled() || notifications.empty()) return;
	std::vector<std::string> texts;
	for (const LocalNotificationData& record :
	     LocalNotificationScheduler::schedule(notifications, forced_start_date)) {
		texts.push_back(record.get_data_json());
		if (DebugManager::IsDebugBuild())
			DebugManager::log_debug(LocalNotificationScheduler::SYSTEM_IDENTIFIER,
			                        JSONFormatter::format(texts.back(), "    "));
	}
	LocalNotificationsNative::schedule_local_notifications(texts);
}

void LocalNotificationsHandler::clear_all_notifications()
{
	LocalNotificationsNative::cancel_all_local_notifications();
	LocalNotificationsNative::clear_local_notifications();
}

} // namespace hadrix
