// The draw of animals.
#pragma once

#include "game/base/manager_singleton.h"

namespace game {

class AnimalGachaManager : public ManagerSingleton<AnimalGachaManager> {
	COMPONENT(AnimalGachaManager, ManagerSingleton<AnimalGachaManager>)
	static void setup() {}
	static void refresh() {}
};

} // namespace game
