#include "game/board/widget_candy_displays.h"

#include <algorithm>

namespace game {

bool WidgetCandyBoxType::Display::contains(CandyBoxType value) const
{
	return std::ranges::find(m_candy_box_types, value) != m_candy_box_types.end();
}

bool WidgetCandySource::Display::contains(CandySource value) const
{
	return std::ranges::find(m_candy_sources, value) != m_candy_sources.end();
}

} // namespace game
