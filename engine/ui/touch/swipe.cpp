#include "engine/ui/touch/swipe.h"

namespace engine {

void UISwipe::OnDragStart()
{
	if (!is_enabled()) return;
	UITouch::take_drag(); // No click follows.
	m_on_swipe();
}

} // namespace engine
