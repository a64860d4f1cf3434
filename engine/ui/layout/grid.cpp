#include "engine/ui/layout/grid.h"

namespace engine {

void UIGrid::set_cell_size(float width, float height)
{
	m_cell_width = width;
	m_cell_height = height;
	repositionNow(true);
}

} // namespace engine
