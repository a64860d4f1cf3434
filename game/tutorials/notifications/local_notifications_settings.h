// The setting that allows local notifications.
#pragma once

namespace game {

// Placeholder: storing and applying the setting are not implemented.
class LocalNotificationsSettings {
public:
	static void set_NotificationsEnabled(bool) {}
};

} // namespace game
