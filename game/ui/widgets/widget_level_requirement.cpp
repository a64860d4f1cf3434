#include "game/ui/widgets/widget_level_requirement.h"

#include "game/economy/player/player_manager.h"

namespace game {

void WidgetLevelRequirement::refresh()
{
	if (!m_target) return;
	const int32_t level = PlayerManager::Level();
	const bool is_limited = m_level_max >= 1 && m_level_max >= m_level_min;
	const bool is_in_range = !is_limited || (m_level_min <= level && level <= m_level_max);
	if (m_control_visibility) m_target->set_active(is_in_range);
	if (!is_in_range || !m_destination) return;
	m_target->set_parent(*m_destination);
	m_target->set_position({});
}

} // namespace game
