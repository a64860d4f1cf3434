// All eggs of the player.
#pragma once

#include "game/app/manager_singleton.h"

namespace game {

class EggManager : public ManagerSingleton<EggManager> {
	COMPONENT(EggManager, ManagerSingleton<EggManager>)
	static void setup() {}
	static void refresh() {}
};

} // namespace game
