// What waits for a place on the board.
#pragma once

#include "game/app/manager_singleton.h"

namespace game {

class QueueManager : public ManagerSingleton<QueueManager> {
	COMPONENT(QueueManager, ManagerSingleton<QueueManager>)
	static void setup() {}
};

} // namespace game
