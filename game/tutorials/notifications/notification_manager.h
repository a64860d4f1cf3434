// Schedules the notifications that the device shows while the game is closed.
#pragma once

#include "game/base/manager_singleton.h"

namespace game {

// Placeholder: scheduling and canceling notifications are not implemented.
class NotificationManager : public ManagerSingleton<NotificationManager> {
	COMPONENT(NotificationManager, ManagerSingleton<NotificationManager>)
	static void setup() {}
};

} // namespace game
