// What a designer says of one species.
#pragma once

#include "game/enums/animal_type.h"

namespace game {

class AnimalDefinition {
public:
	game::AnimalType AnimalType() const { return game::AnimalType::Invalid; }
};

} // namespace game
