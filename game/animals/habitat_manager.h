// The places where animals live.
#pragma once

#include "game/app/manager_singleton.h"

namespace game {

class HabitatManager : public ManagerSingleton<HabitatManager> {
	COMPONENT(HabitatManager, ManagerSingleton<HabitatManager>)
	static void setup() {}
	static void refresh() {}
};

} // namespace game
