// Plugin interface for notifications that the device shows at a set time.
#pragma once

#include "platform/plugin.h"

#include <string>
#include <vector>

namespace platform {

// A notification is a JSON object as text. Its "fire_date" is local time in the form "yyyy-MM-dd HH:m:ss".
class LocalNotifications : public Plugin<LocalNotifications> {
public:
	static std::unique_ptr<LocalNotifications> make_desktop();

	virtual void initialize() = 0;
	virtual void schedule_local_notifications(const std::vector<std::string>& notifications) = 0;
	// Returns those delivered since the last clear. The one that opened the app has "was_pressed": "true".
	virtual std::vector<std::string> get_all_received_local_notifications() = 0;
	virtual void cancel_all_local_notifications() = 0; // drops the pending ones
	virtual void clear_local_notifications() = 0;      // drops the delivered ones
};

} // namespace platform
