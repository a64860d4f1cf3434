// An animal card that also shows the parents of a hybrid.
#pragma once

#include "game/habitat_ui/collection/widget_animal_info.h"

namespace game {

// `exclusion` is a parent to leave out, or Invalid.
class WidgetAnimalHybridInfo : public WidgetAnimalInfo {
	COMPONENT(WidgetAnimalHybridInfo, WidgetAnimalInfo)
	FIELDS(m_widgets_animal_info)

	using WidgetAnimalInfo::populate;
	// For a species that is no hybrid, these two hide the parents' cards.
	void populate(const Ptr<game::Animal>& animal, game::AnimalType exclusion);
	void populate(const Ptr<AnimalDefinition>& definition, game::AnimalType exclusion);
	// For a species that is no hybrid, this one dismisses the whole card.
	void populate(game::AnimalType animal_type, game::AnimalType exclusion);
	void populate_base_types(game::AnimalType animal_type, game::AnimalType exclusion);
	void populate_base_types(const std::vector<Ptr<AnimalDefinition>>& definitions);

private:
	void populate_parents(game::AnimalType exclusion);

	List<WidgetAnimalInfo> m_widgets_animal_info;
};

} // namespace game
