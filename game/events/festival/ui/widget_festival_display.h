// Shows an amount of the festival's currency.
#pragma once

#include "game/ui/base/widget_base.h"

namespace game {

// Placeholder: the displays for each festival state, with their text and decorations.
class WidgetFestivalDisplay : public WidgetBase {
	COMPONENT(WidgetFestivalDisplay, WidgetBase)

	void populate(const std::string& /*text*/) { show(); }
};

} // namespace game
