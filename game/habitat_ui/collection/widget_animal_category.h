// Shows animal categories as icons and names.
#pragma once

#include "game/ui/base/widget_base.h"

namespace engine {
class UIGrid;
}

namespace game {

class WidgetImage;
enum class AnimalCategory : int32_t;

class WidgetAnimalCategory : public WidgetBase {
	COMPONENT(WidgetAnimalCategory, WidgetBase)
	FIELDS(m_grid, m_icons, m_labels)

	void populate(AnimalCategory category);                       // The same one on every icon and label.
	void populate(const std::vector<AnimalCategory>& categories); // One for each; the rest are emptied.

private:
	engine::Ref<engine::UIGrid> m_grid;
	List<WidgetImage> m_icons;
	Labels m_labels;
};

} // namespace game
