// What the animals earn.
#pragma once

#include "game/app/manager_singleton.h"

namespace game {

class ProfitManager : public ManagerSingleton<ProfitManager> {
	COMPONENT(ProfitManager, ManagerSingleton<ProfitManager>)
	static void setup() {}
	static void refresh() {}
};

} // namespace game
