#include "game/animals/animal_category_definition.h"

#include "game/app/main.h"
#include "game/rules/animal_rules.h"
#include "game/text/string_cache.h"

namespace game {

std::string AnimalCategoryDefinition::DisplayName() const
{
	return Main::IsGameInitialized() ? StringCache::DISPLAY_NAMES_ANIMAL_CATEGORY[m_animal_category]
	                                 : m_unique_id;
}

std::vector<AnimalType> AnimalCategoryDefinition::get_animal_types() const
{
	return EnumHelper::get_animal_types(m_animal_category);
}

} // namespace game
