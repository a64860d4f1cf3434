#include "game/events/festival/ui/widget_scrollable_animal_definition.h"

#include "game/animals/animal_definition.h"
#include "game/habitat_ui/collection/widget_animal_info.h"

namespace game {

void WidgetScrollableAnimalDefinition::populate(const Entry& data)
{
	const Ptr<AnimalDefinition> definition = std::dynamic_pointer_cast<AnimalDefinition>(data);
	m_data = definition;
	if (!definition) return dismiss();
	if (m_widget_animal_info) m_widget_animal_info->populate(definition);
	show();
}

} // namespace game
