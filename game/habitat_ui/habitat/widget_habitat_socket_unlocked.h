// Marks a habitat among the rewards of a row.
#pragma once

#include "game/enums/habitat_type.h"
#include "game/ui/base/widget_base.h"

namespace game {

class WidgetHabitatSocketUnlocked : public WidgetBase {
	COMPONENT(WidgetHabitatSocketUnlocked, WidgetBase)

	void populate(HabitatType habitat_type); // Invalid dismisses it.
};

} // namespace game
