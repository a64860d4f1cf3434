// Whether the device may show notices of the game.
#pragma once

namespace game {

class LocalNotificationsSettings {
public:
	static void set_NotificationsEnabled(bool) {}
};

} // namespace game
