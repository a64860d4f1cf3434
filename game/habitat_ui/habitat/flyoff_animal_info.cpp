#include "game/habitat_ui/habitat/flyoff_animal_info.h"

#include "game/animals/animal.h"
#include "game/animals/animal_definition.h"
#include "game/habitat_ui/collection/widget_animal_info.h"

namespace game {

void FlyoffAnimalInfo::populate(const engine::Value& data)
{
	if (!m_widget_animal_info) return;
	if (const std::optional<AnimalType> animal_type = data.get_if_enum<AnimalType>())
		m_widget_animal_info->populate(*animal_type);
	else if (const Ptr<Animal> animal = data.record<Animal>())
		m_widget_animal_info->populate(animal);
	else
		m_widget_animal_info->populate(data.record<AnimalDefinition>());
}

} // namespace game
