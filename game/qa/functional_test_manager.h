// The hook for tests that a developer's device runs inside the game.
#pragma once

#include "game/base/manager_singleton.h"

namespace game {

class FunctionalTestManager : public ManagerSingleton<FunctionalTestManager> {
	COMPONENT(FunctionalTestManager, ManagerSingleton<FunctionalTestManager>)
	// Does nothing, because the content holds no test scripts: the tests that play the game are in tests/.
	static void start() {}
};

} // namespace game
