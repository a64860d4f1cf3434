// One choice in the collection's sort chooser.
#pragma once

#include "game/enums/animal_sort_type.h"
#include "game/ui/widgets/widget_button_selection.h"

namespace game {

class WidgetButtonAnimalSortType : public WidgetButtonSelection {
	COMPONENT(WidgetButtonAnimalSortType, WidgetButtonSelection)
	FIELDS(m_animal_sort_type)

	game::AnimalSortType AnimalSortType() const { return m_animal_sort_type; }
	void refresh() override; // Selects the button if the screen is sorted by its type.
	void on_click() override;

private:
	game::AnimalSortType m_animal_sort_type = game::AnimalSortType::Invalid;
};

} // namespace game
