/*
 * Drives the marks on one entry of a result list: populate stores the entry's own species and
 * clears the marks, and set_acquired, which must run afterwards, compares it with the species just
 * won.
 */
#include "game/habitat_ui/collection/widget_animal_acquired.h"

#include "game/economy/statistics/statistics.h"
#include "game/ui/helpers/ui_helper_displays.h"

namespace game {

void WidgetAnimalAcquired::populate(AnimalType animal_type)
{
	m_animal_type = animal_type;
	if (animal_type == AnimalType::Invalid) return dismiss();
	for (const auto& display : {m_display_first, m_display_duplicate, m_display_previously})
		UIHelper::set_displayed(display, false);
	show();
}

void WidgetAnimalAcquired::set_acquired(AnimalType animal_type)
{
	const int32_t count = Statistics::get_num_animals_acquired(m_animal_type);
	if (animal_type == AnimalType::Invalid || count <= 0) return;
	// The count must already include this win: 1 means first, 2 or more a duplicate.
	const bool is_same = animal_type == m_animal_type;
	UIHelper::set_displayed(m_display_previously, !is_same);
	UIHelper::set_displayed(m_display_first, is_same && count == 1);
	UIHelper::set_displayed(m_display_duplicate, is_same && count > 1);
}

} // namespace game
