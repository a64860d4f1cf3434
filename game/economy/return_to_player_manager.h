// What players get who come back.
#pragma once

#include "game/app/manager_singleton.h"

namespace game {

class ReturnToPlayerManager : public ManagerSingleton<ReturnToPlayerManager> {
	COMPONENT(ReturnToPlayerManager, ManagerSingleton<ReturnToPlayerManager>)
	static void setup() {}
	static void refresh() {}
};

} // namespace game
