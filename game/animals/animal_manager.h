// All animals of the player.
#pragma once

#include "game/base/manager_singleton.h"
#include "game/enums/animal_evolution_line.h"
#include "game/enums/animal_type.h"

namespace game {

class AnimalManager : public ManagerSingleton<AnimalManager> {
	COMPONENT(AnimalManager, ManagerSingleton<AnimalManager>)
	static void setup() {}
	static void refresh() {}
	static AnimalEvolutionLine get_animal_evolution_line(AnimalType) { return AnimalEvolutionLine::Invalid; }
};

} // namespace game
