#include "engine/ui/widget_color.h"

#include "engine/objects/scene_object.h"

namespace engine {

void UIWidgetColor::refresh()
{
	for (size_t i = 0; i < m_widgets.size(); ++i) {
		if (!m_widgets[i]) continue;
		const Color original =
		    is_multiplicative && i < m_colors_original.size() ? m_colors_original[i] : Color{};
		m_widgets[i]->set_color(original * color());
	}
}

void UIWidgetColor::Invalidate(bool include_children)
{
	UIWidget::Invalidate(include_children);
	refresh();
}

} // namespace engine
