/*
 * Looks up a habitat's display name by its type and searches its list of species for a given one.
 */
#include "game/animals/habitats/habitat_definition.h"

#include "game/text/string_cache.h"
#include "game/util/collection_helper.h"

namespace game {

std::string HabitatDefinition::DisplayName() const
{
	return StringCache::DISPLAY_NAMES_HABITAT_TYPE[m_habitat_type];
}

bool HabitatDefinition::contains(AnimalType animal_type) const
{
	return CollectionHelper::contains(m_animal_types, animal_type);
}

} // namespace game
