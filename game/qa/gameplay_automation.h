// Plays the game automatically, for testing.
#pragma once

#include "game/base/manager_singleton.h"

namespace game {

// Placeholder: automatic play is not implemented.
class GameplayAutomation : public ManagerSingleton<GameplayAutomation> {
	COMPONENT(GameplayAutomation, ManagerSingleton<GameplayAutomation>)
	static void start() {}
	static bool IsActive() { return false; }
};

} // namespace game
