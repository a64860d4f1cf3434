// The worlds of the game.
#pragma once

#include "game/app/manager_singleton.h"

namespace game {

class LineageManager : public ManagerSingleton<LineageManager> {
	COMPONENT(LineageManager, ManagerSingleton<LineageManager>)
	static void setup() {}
};

} // namespace game
