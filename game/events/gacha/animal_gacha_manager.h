// Runs the animal gacha, a random draw of animals.
#pragma once

#include "game/base/manager_singleton.h"

namespace game {

// Placeholder: the gacha's animal pool and spins are not implemented.
class AnimalGachaManager : public ManagerSingleton<AnimalGachaManager> {
	COMPONENT(AnimalGachaManager, ManagerSingleton<AnimalGachaManager>)
	static void setup() {}
	static void refresh() {}
};

} // namespace game
