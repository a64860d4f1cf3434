// Tracks the player's achievements.
#pragma once

#include "game/base/manager_singleton.h"

namespace game {

// Placeholder: achievement definitions, progress and rewards are not implemented.
class AchievementManager : public ManagerSingleton<AchievementManager> {
	COMPONENT(AchievementManager, ManagerSingleton<AchievementManager>)
	static void setup() {}
	static void localize_strings() {}
	static int32_t NumUnclaimedAchievements() { return 0; }
};

} // namespace game
