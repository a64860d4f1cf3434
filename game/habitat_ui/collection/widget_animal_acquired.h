// Marks one species in a list of results: won for the first time, won again, or won on an earlier occasion.
#pragma once

#include "game/enums/animal_type.h"
#include "game/ui/base/widget_base.h"

namespace game {

class WidgetAnimalAcquired : public WidgetBase {
	COMPONENT(WidgetAnimalAcquired, WidgetBase)
	FIELDS(m_display_first, m_display_duplicate, m_display_previously)

	void populate(AnimalType animal_type); // Clears the marks; Invalid dismisses the widget.
	// Takes the species that was just won. Changes nothing if the widget's own was never acquired.
	void set_acquired(AnimalType animal_type);

private:
	engine::Ref<engine::SceneObject> m_display_first;
	engine::Ref<engine::SceneObject> m_display_duplicate;
	engine::Ref<engine::SceneObject> m_display_previously;

	AnimalType m_animal_type = AnimalType::Invalid;
};

} // namespace game
