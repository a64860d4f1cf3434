/*
 * Forwards each call to the platform plugin's single instance, and converts the JSON texts of
 * delivered notifications into maps on the way back.
 */
#include "framework/device/notifications/local_notifications_native.h"

#include "framework/runtime/text/mini_json_extensions.h"
#include "platform/local_notifications/local_notifications.h"

namespace hadrix {

static platform::LocalNotifications& plugin() { return platform::LocalNotifications::instance(); }

void LocalNotificationsAndroid::initialize() { plugin().initialize(); }
void LocalNotificationsAndroid::cancel_all_local_notifications()
{
	plugin().cancel_all_local_notifications();
}
void LocalNotificationsAndroid::clear_local_notifications() { plugin().clear_local_notifications(); }

void LocalNotificationsAndroid::schedule_local_notifications(const std::vector<std::string>& notifications)
{
	plugin().schedule_local_notifications(notifications);
}

std::vector<engine::ValueMap> LocalNotificationsAndroid::get_received_local_notifications()
{
	std::vector<engine::ValueMap> received;
	// A text that can't be parsed still adds an empty map, so the result has one entry for each
	// delivered text. The handler skips the empty ones.
	for (const std::string& json : plugin().get_all_received_local_notifications())
		received.push_back(MiniJsonExtensions::dictionary_from_json(json).value_or(engine::ValueMap()));
	return received;
}

} // namespace hadrix
