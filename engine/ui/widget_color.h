// A widget that applies its colour to a list of other widgets.
#pragma once

#include "engine/ui/widget.h"

#include <vector>

namespace engine {

class UIWidgetColor : public UIWidget {
	COMPONENT(UIWidgetColor, UIWidget)
	FIELDS(m_widgets, m_colors_original, is_multiplicative)

public:
	void refresh();
	void Invalidate(bool include_children) override;

private:
	std::vector<Ref<UIWidget>> m_widgets;
	std::vector<Color> m_colors_original; // one for each widget
	bool is_multiplicative = false;       // the widgets keep their own colours, multiplied by this one
};

} // namespace engine
