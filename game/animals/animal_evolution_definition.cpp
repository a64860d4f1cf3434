#include "game/animals/animal_evolution_definition.h"

#include "game/app/main.h"
#include "game/text/string_cache.h"
#include "game/util/collection_helper.h"
#include "game/util/enum_helper.h"

namespace game {

using CollectionHelper::index_of;
using EnumHelper::value_or_default_enum;

std::string AnimalEvolutionDefinition::DisplayName() const
{
	return Main::IsGameInitialized()
	           ? StringCache::DISPLAY_NAMES_ANIMAL_EVOLUTION_LINE[m_animal_evolution_line]
	           : EnumHelper::get_string(m_animal_evolution_line);
}

AnimalType AnimalEvolutionDefinition::get_animal_type(Rarity rarity) const
{
	return value_or_default_enum(m_animal_types, index_of(m_rarities, rarity));
}

AnimalType AnimalEvolutionDefinition::get_next(AnimalType animal_type) const
{
	return value_or_default_enum(m_animal_types, index_of(m_animal_types, animal_type) + 1);
}

AnimalType AnimalEvolutionDefinition::get_previous(AnimalType animal_type) const
{
	return value_or_default_enum(m_animal_types, index_of(m_animal_types, animal_type) - 1);
}

} // namespace game
