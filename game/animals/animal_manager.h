// All animals of the player.
#pragma once

#include "game/app/manager_singleton.h"

namespace game {

class AnimalManager : public ManagerSingleton<AnimalManager> {
	COMPONENT(AnimalManager, ManagerSingleton<AnimalManager>)
	static void setup() {}
	static void refresh() {}
};

} // namespace game
