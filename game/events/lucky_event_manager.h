// Short lucky times.
#pragma once

#include "game/app/manager_singleton.h"

namespace game {

class LuckyEventManager : public ManagerSingleton<LuckyEventManager> {
	COMPONENT(LuckyEventManager, ManagerSingleton<LuckyEventManager>)
	static void setup() {}
	static void refresh() {}
};

} // namespace game
