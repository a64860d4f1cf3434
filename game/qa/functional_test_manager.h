// Tests that play the game by script.
#pragma once

#include "game/base/manager_singleton.h"

namespace game {

// Placeholder: running scripted tests is not implemented.
class FunctionalTestManager : public ManagerSingleton<FunctionalTestManager> {
	COMPONENT(FunctionalTestManager, ManagerSingleton<FunctionalTestManager>)
	static void start() {}
};

} // namespace game
