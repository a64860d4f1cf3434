// What paying players get.
#pragma once

#include "game/base/manager_singleton.h"

namespace game {

class VIPManager : public ManagerSingleton<VIPManager> {
	COMPONENT(VIPManager, ManagerSingleton<VIPManager>)
	static void setup() {}
};

} // namespace game
