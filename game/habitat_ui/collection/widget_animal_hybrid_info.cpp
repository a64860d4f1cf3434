/*
 * Fills the card through the inherited populate, then looks up the base species of a hybrid,
 * removes the excluded one and hands the rest to the parents' cards.
 */
#include "game/habitat_ui/collection/widget_animal_hybrid_info.h"

#include "game/animals/animal_manager.h"
#include "game/rules/animal_rules.h"
#include "game/ui/helpers/ui_helper_displays.h"
#include "game/ui/helpers/ui_helper_lists.h"

namespace game {

void WidgetAnimalHybridInfo::populate(const Ptr<game::Animal>& animal, game::AnimalType exclusion)
{
	populate(animal);
	populate_parents(exclusion);
}

void WidgetAnimalHybridInfo::populate(const Ptr<AnimalDefinition>& definition, game::AnimalType exclusion)
{
	// The card must be filled first, because populate_parents reads the species back from it. A
	// null definition leaves no species, so the parents are hidden.
	populate(definition);
	populate_parents(exclusion);
}

void WidgetAnimalHybridInfo::populate(game::AnimalType animal_type, game::AnimalType exclusion)
{
	populate(animal_type);
	EnumHelper::is_hybrid(animal_type) ? populate_base_types(animal_type, exclusion) : dismiss();
}

void WidgetAnimalHybridInfo::populate_parents(game::AnimalType exclusion)
{
	if (IsHybrid())
		populate_base_types(AnimalType(), exclusion);
	else
		UIHelper::set_displayed(m_widgets_animal_info, false);
}

void WidgetAnimalHybridInfo::populate_base_types(game::AnimalType animal_type, game::AnimalType exclusion)
{
	AnimalManager::Definitions parents = AnimalManager::get_definitions_base(animal_type);
	// Null entries stay in the list; only a parent whose type equals the exclusion is dropped, so
	// excluding A from A and B leaves one card for B.
	std::erase_if(parents, [&](const auto& parent) { return parent && parent->AnimalType() == exclusion; });
	populate_base_types(parents);
}

void WidgetAnimalHybridInfo::populate_base_types(const std::vector<Ptr<AnimalDefinition>>& definitions)
{
	UIHelper::populate_each(m_widgets_animal_info, definitions);
}

} // namespace game
