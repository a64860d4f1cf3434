// Hands local notifications to the device, and reads back those that it has delivered.
#pragma once

#include "engine/core/event.h"
#include "framework/device/notifications/local_notification_data.h"
#include "framework/runtime/lifecycle/singleton.h"

#include <optional>

namespace hadrix {

// Every start and every resume processes the delivered notifications and cancels the pending ones.
class LocalNotificationsHandler : public Singleton<LocalNotificationsHandler> {
public:
	static inline engine::Event<const LocalNotificationList&>
	    on_notifications_processed_event; // may be empty

	void initialize(); // later calls do nothing
	void process_notifications();
	// Does nothing while notifications are switched off. Earlier notifications stay pending.
	void schedule_notifications(const LocalNotificationList& notifications,
	                            std::optional<engine::Date> forced_start_date = {});
	void clear_all_notifications();
	// Returns nullopt for an empty map.
	static std::optional<LocalNotificationData>
	process_notification_from_custom_data(const engine::ValueMap& received);

private:
	static void on_engine_pause_listener(bool is_paused);

	bool m_is_initialized = false;
};

} // namespace hadrix
