// One animal of the player.
#pragma once

#include "engine/core/event.h"
#include "game/enums/animal_category.h"
#include "game/enums/animal_evolution_line.h"
#include "game/enums/animal_type.h"
#include "game/enums/lineage_type.h"

namespace game {

class Animal {
public:
	game::AnimalCategory AnimalCategory() const { return game::AnimalCategory::Invalid; }
	game::AnimalEvolutionLine AnimalEvolutionLine() const { return game::AnimalEvolutionLine::Invalid; }
	game::AnimalType AnimalType() const { return game::AnimalType::Invalid; }
	int32_t FeedGoal() const { return 0; } // the level of the candy that it wants
	game::LineageType LineageType() const { return game::LineageType::Invalid; }

	static inline engine::Event<const std::shared_ptr<Animal>&> on_animal_acquired_event;
	static inline engine::Event<const std::shared_ptr<Animal>&, game::AnimalType /*previous*/,
	                            game::AnimalType>
	    on_animal_evolved_event;
};

} // namespace game
