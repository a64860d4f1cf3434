// A three-state toggle that stands for one sort order of the collection.
#pragma once

#include "engine/ui/touch/toggle.h"
#include "game/enums/animal_sort_type.h"

namespace game {

class WidgetAnimalSortToggle : public engine::UIToggleTriState {
	COMPONENT(WidgetAnimalSortToggle, engine::UIToggleTriState)
	FIELDS(m_sort_type)

public:
	AnimalSortType SortType() const { return m_sort_type; }
	void set_SortType(AnimalSortType sort_type) { m_sort_type = sort_type; }

private:
	AnimalSortType m_sort_type = AnimalSortType::Invalid;
};

} // namespace game
