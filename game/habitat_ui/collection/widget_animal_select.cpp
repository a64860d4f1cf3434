#include "game/habitat_ui/collection/widget_animal_select.h"

#include "game/ui/helpers/ui_helper_displays.h"

namespace game {

bool WidgetAnimalSelect::is_selectable(std::string& error_message) const
{
	error_message.clear();
	return false;
}

void WidgetAnimalSelect::refresh()
{
	WidgetAnimalInfo::refresh();
	const bool is_changed = m_display_selected && m_display_selected->active_self() != is_selected();
	UIHelper::set_displayed(m_display_selected, is_selected());
	UIHelper::set_displayed(m_display_valid, is_valid());
	if (is_changed) on_widget_animal_select_change_event(this);
}

void WidgetAnimalSelect::on_click()
{
	WidgetAnimalInfo::on_click();
	if (std::string error; !is_selectable(error) && !error.empty()) show_flyoff_text(error);
	on_widget_animal_select_click_event(this);
}

} // namespace game
