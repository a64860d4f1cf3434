// Times in which the animals earn more.
#pragma once

#include "game/app/manager_singleton.h"

namespace game {

class ProfitBoostManager : public ManagerSingleton<ProfitBoostManager> {
	COMPONENT(ProfitBoostManager, ManagerSingleton<ProfitBoostManager>)
	static void setup() {}
};

} // namespace game
