// One species in the list of a popup.
#pragma once

#include "game/ui/lists/widget_scrollable.h"

namespace game {

class WidgetAnimalInfo;

class WidgetScrollableAnimalDefinition : public WidgetScrollable {
	COMPONENT(WidgetScrollableAnimalDefinition, WidgetScrollable)
	FIELDS(m_widget_animal_info)

	Entry Data() const override { return m_data; }
	void populate(const Entry& data) override; // Anything but an AnimalDefinition dismisses the row.

private:
	engine::Ref<WidgetAnimalInfo> m_widget_animal_info;
	Entry m_data;
};

} // namespace game
