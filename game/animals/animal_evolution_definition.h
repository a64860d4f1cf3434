// One evolution line: species of rising rarity, each of which evolves into the next.
#pragma once

#include "game/base/definition_base.h"
#include "game/enums/animal_evolution_line.h"
#include "game/enums/animal_type.h"
#include "game/enums/rarity.h"

#include <vector>

namespace game {

class AnimalEvolutionDefinition : public DefinitionBase {
	RECORD(AnimalEvolutionDefinition, DefinitionBase)
	FIELDS(m_rarities, m_animal_evolution_line, m_animal_types)

	game::AnimalEvolutionLine AnimalEvolutionLine() const { return m_animal_evolution_line; }
	const std::vector<AnimalType>& AnimalTypes() const { return m_animal_types; }
	std::string DisplayName() const override;

	// These return Invalid beyond either end of the line.
	AnimalType get_animal_type(Rarity rarity) const;
	AnimalType get_next(AnimalType animal_type) const; // The first species for one that is not in the line.
	AnimalType get_evolution(AnimalType animal_type) const { return get_next(animal_type); }
	AnimalType get_previous(AnimalType animal_type) const;

private:
	std::vector<Rarity> m_rarities; // Parallel to m_animal_types.
	game::AnimalEvolutionLine m_animal_evolution_line = game::AnimalEvolutionLine::Invalid;
	std::vector<AnimalType> m_animal_types;
};

} // namespace game
