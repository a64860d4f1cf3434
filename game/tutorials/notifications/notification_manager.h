// Notices of the device while the game is closed.
#pragma once

#include "game/base/manager_singleton.h"

namespace game {

class NotificationManager : public ManagerSingleton<NotificationManager> {
	COMPONENT(NotificationManager, ManagerSingleton<NotificationManager>)
	static void setup() {}
};

} // namespace game
