// Holds the notification templates and schedules them whenever the application pauses or quits.
#pragma once

#include "engine/core/event.h"
#include "framework/device/notifications/local_notification_base.h"

#include <functional>
#include <memory>
#include <optional>

namespace hadrix {

// Authored in content/data/LocalNotificationsManager.xml.
class LocalNotificationsManager : public engine::Record {
	RECORD(LocalNotificationsManager, engine::Record)
	FIELDS(m_notifications, m_set_type_enum_name, m_notification_type_enum_name)

	using Templates = std::vector<std::shared_ptr<LocalNotificationBase>>;
	using StartDateFunction = std::function<std::optional<engine::Date>()>;

	static inline engine::Event<const LocalNotificationList&> on_notifications_processed_event; // never empty
	static LocalNotificationsManager* Instance(); // null if the file is missing

	// Processes the delivered notifications at once; later calls do nothing. The function may name a date
	// before which nothing fires.
	void initialize(StartDateFunction force_start_date_function = {});
	bool IsInitialized() const { return m_is_initialized; }
	const Templates& Notifications() const { return m_notifications; }
	void schedule_notifications(std::optional<engine::Date> forced_start_date = {});
	static void process_notifications(const LocalNotificationList& processed);

private:
	static void on_application_pause_listener(bool) { Instance()->schedule_notifications(); }
	static void on_application_quit_listener() { Instance()->schedule_notifications(); }

	Templates m_notifications;
	std::string m_set_type_enum_name; // these two only tell authors what the numbers mean
	std::string m_notification_type_enum_name;
	StartDateFunction m_force_start_date_function;
	bool m_is_initialized = false;
};

} // namespace hadrix
