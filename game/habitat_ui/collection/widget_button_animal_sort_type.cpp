#include "game/habitat_ui/collection/widget_button_animal_sort_type.h"

#include "game/habitat_ui/collection/screen_animal_inventory.h"

namespace game {

void WidgetButtonAnimalSortType::refresh()
{
	WidgetButtonSelection::refresh();
	ScreenAnimalInventory* const screen = get_ui_base<ScreenAnimalInventory>();
	set_selected(screen && screen->AnimalSortType() == m_animal_sort_type);
}

void WidgetButtonAnimalSortType::on_click()
{
	WidgetButtonSelection::on_click();
	if (ScreenAnimalInventory* const screen = get_ui_base<ScreenAnimalInventory>())
		screen->on_sort_click(this);
}

} // namespace game
