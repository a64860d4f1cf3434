// What paying players get.
#pragma once

#include "game/base/manager_singleton.h"

namespace game {

class VIPManager : public ManagerSingleton<VIPManager> {
	COMPONENT(VIPManager, ManagerSingleton<VIPManager>)
	static void setup() {}
	static double CoefficientCurrencyPremium() { return 0; }
	// Placeholder: nobody is a VIP.
	static int32_t Level() { return 0; }
	static bool IsMaxLevel() { return false; }
	static double SecondsRemaining() { return 0; }
};

} // namespace game
