// Plays by itself.
#pragma once

#include "game/base/manager_singleton.h"

namespace game {

class GameplayAutomation : public ManagerSingleton<GameplayAutomation> {
	COMPONENT(GameplayAutomation, ManagerSingleton<GameplayAutomation>)
	static void start() {}
	static bool IsActive() { return false; }
};

} // namespace game
