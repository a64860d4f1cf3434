// Holds the two colours of a list whose rows alternate.
#pragma once

#include "engine/ui/widget.h"
#include "game/base/validation_behavior.h"

#include <vector>

namespace game {

// Template data only: the component does not colour the widgets.
class AlternatingColorsLayout : public ValidationBehavior {
	COMPONENT(AlternatingColorsLayout, ValidationBehavior)
	FIELDS(m_color_odd, m_color_even, m_widgets)

private:
	engine::Color m_color_odd;
	engine::Color m_color_even;
	std::vector<engine::Ref<engine::UIWidget>> m_widgets;
};

} // namespace game
