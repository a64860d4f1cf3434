// The wheel of fortune.
#pragma once

#include "game/base/manager_singleton.h"

namespace game {

class FortuneWheelManager : public ManagerSingleton<FortuneWheelManager> {
	COMPONENT(FortuneWheelManager, ManagerSingleton<FortuneWheelManager>)
	static void refresh() {}
	static bool IsUnlocked() { return false; }                    // Placeholder: the wheel is not built.
	static int32_t PlayerLevelRequirement() { return INT32_MAX; } // Placeholder: no level unlocks it.
	static bool IsAvailable() { return false; }
	static bool IsIncentAvailable() { return false; }
};

} // namespace game
