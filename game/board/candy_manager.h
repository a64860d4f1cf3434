// All candies.
#pragma once

#include "game/app/manager_singleton.h"

namespace game {

class CandyManager : public ManagerSingleton<CandyManager> {
	COMPONENT(CandyManager, ManagerSingleton<CandyManager>)
	static void setup() {}
	static void refresh() {}
};

} // namespace game
