// The bridge to the device's notification plugin.
#pragma once

#include "engine/values/value.h"

#include <string>
#include <vector>

namespace hadrix {

class LocalNotificationsAndroid {
public:
	static void initialize();
	static void schedule_local_notifications(const std::vector<std::string>& notifications); // JSON texts
	static std::vector<engine::ValueMap> get_received_local_notifications(); // an unreadable one is empty
	static void cancel_all_local_notifications();
	static void clear_local_notifications();
};

// The platform-neutral name of the bridge; this program reports itself as the Android build.
using LocalNotificationsNative = LocalNotificationsAndroid;

} // namespace hadrix
