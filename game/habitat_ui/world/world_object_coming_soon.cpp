#include "game/habitat_ui/world/world_object_coming_soon.h"

#include "engine/ui/label.h"
#include "game/animals/habitats/habitat_manager.h"
#include "game/animals/habitats/lineage_manager.h"

namespace game {

void WorldObjectComingSoon::refresh()
{
	WorldObjectHabitat::refresh();
	const auto& habitat_types = LineageManager::ActiveHabitatTypes();
	const bool is_last_acquired = !habitat_types.empty() && HabitatManager::is_acquired(habitat_types.back());
	if (m_label_coming_soon) m_label_coming_soon->object().set_active(is_last_acquired);
	if (m_label_habitat_locked) m_label_habitat_locked->object().set_active(!is_last_acquired);
	if (m_label_habitat_hidden) m_label_habitat_hidden->object().set_active(false);
}

} // namespace game
