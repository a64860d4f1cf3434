// The authored data of one category of species, such as bears or birds.
#pragma once

#include "game/base/definition_base.h"
#include "game/enums/animal_category.h"

#include <vector>

namespace game {

enum class AnimalType : int32_t;

class AnimalCategoryDefinition : public DefinitionBase {
	RECORD(AnimalCategoryDefinition, DefinitionBase)
	FIELDS(m_animal_category, m_sprite_name)

	game::AnimalCategory AnimalCategory() const { return m_animal_category; }
	const std::string& SpriteName() const { return m_sprite_name; }
	std::string DisplayName() const override;
	int32_t SortOrder() const override { return int32_t(m_animal_category); }
	// Returns every AnimalType of the category, also those without a definition.
	std::vector<AnimalType> get_animal_types() const;

private:
	game::AnimalCategory m_animal_category = game::AnimalCategory::Invalid;
	std::string m_sprite_name;
};

} // namespace game
