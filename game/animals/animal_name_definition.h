// One way to build an animal's name from the word lists, with its chance to be used.
#pragma once

#include "game/base/definition_base.h"
#include "game/enums/animal_name_type.h"
#include "game/util/weighted_object.h"

namespace game {

class AnimalNameDefinition : public DefinitionBase, public IWeightedObject {
	RECORD(AnimalNameDefinition, DefinitionBase)
	FIELDS(m_animal_name_type, m_weight)

	game::AnimalNameType AnimalNameType() const { return m_animal_name_type; }
	std::string DisplayName() const override { return std::string(engine::name_of(m_animal_name_type)); }
	int32_t Weight() const override { return m_weight; }
	void cache_weight() override {}

private:
	game::AnimalNameType m_animal_name_type = game::AnimalNameType::Invalid;
	int32_t m_weight = 0;
};

} // namespace game
