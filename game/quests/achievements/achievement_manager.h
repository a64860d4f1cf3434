// What players achieve over time.
#pragma once

#include "game/base/manager_singleton.h"

namespace game {

class AchievementManager : public ManagerSingleton<AchievementManager> {
	COMPONENT(AchievementManager, ManagerSingleton<AchievementManager>)
	static void setup() {}
	static void localize_strings() {}
};

} // namespace game
