/*
 * Turns the authored templates into records for the handler, and relays what the handler has
 * processed to its own listeners. Scheduling is started by the session's pause and quit events,
 * which are subscribed to in initialize().
 */
#include "framework/device/notifications/local_notifications_manager.h"

#include "engine/content/templates.h"
#include "framework/device/notifications/local_notification_scheduler.h"
#include "framework/device/notifications/local_notifications_handler.h"
#include "framework/device/notifications/local_notifications_settings.h"
#include "framework/runtime/diagnostics/debug_manager.h"
#include "framework/services/session/session_manager.h"

namespace hadrix {

LocalNotificationsManager* LocalNotificationsManager::Instance()
{
	// The file is loaded at the first call, and the result is kept for the rest of the run, even a
	// null one. The static owns the record.
	static const auto s_instance =
	    engine::load_record<LocalNotificationsManager>("data/LocalNotificationsManager");
	return s_instance.get();
}

void LocalNotificationsManager::initialize(StartDateFunction force_start_date_function)
{
	if (m_is_initialized) return;
	m_force_start_date_function = std::move(force_start_date_function);
	m_is_initialized = true;
	SessionManager::OnApplicationPauseEvent().add<&on_application_pause_listener>();
	SessionManager::OnApplicationQuitEvent().add<&on_application_quit_listener>();
	// Must come before the handler's initialize(), which publishes the first batch while it runs.
	LocalNotificationsHandler::on_notifications_processed_event.add<&process_notifications>();
	LocalNotificationsHandler::Instance().initialize();
}

void LocalNotificationsManager::schedule_notifications(std::optional<engine::Date> forced_start_date)
{
	// A date from the caller wins; the function is asked only when there is none, and it may
	// return none either.
	if (!forced_start_date && m_force_start_date_function) forced_start_date = m_force_start_date_function();
	if (!LocalNotificationsSettings::NotificationsEnabled()) return;
	LocalNotificationList records;
	for (const auto& notification : m_notifications)
		if (notification && notification->IsSchedulable()) records.push_back(notification->to_data_object());
	LocalNotificationsHandler::Instance().schedule_notifications(records, forced_start_date);
}

void LocalNotificationsManager::process_notifications(const LocalNotificationList& processed)
{
	// The handler raises its event for an empty batch too; stopping here keeps this class's event
	// free of them.
	if (processed.empty()) return;
	if (DebugManager::IsDebugBuild()) {
		std::string message = "Notifications processed: ";
		for (const LocalNotificationData& record : processed) message += "\n" + record.ToString();
		DebugManager::log_debug(LocalNotificationScheduler::SYSTEM_IDENTIFIER, message);
	}
	on_notifications_processed_event(processed);
}

} // namespace hadrix
