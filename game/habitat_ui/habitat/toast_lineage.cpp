#include "game/habitat_ui/habitat/toast_lineage.h"

#include "game/animals/habitats/lineage_manager.h"
#include "game/habitat_ui/habitat/widget_lineage_display.h"
#include "game/hud/screens/screen_map.h"
#include "game/ui/managers/screen_manager.h"

namespace game {

bool ToastLineage::is_relevant()
{
	const ScreenMap* const map = ScreenManager::get<ScreenMap>();
	return map && map->HabitatTypeVisible() !=
	                  LineageManager::get_transition_away(LineageManager::ActiveLineageType());
}

void ToastLineage::on_show_start()
{
	ToastBase::on_show_start();
	if (m_widget_lineage)
		m_widget_lineage->show(LineageType(int32_t(LineageManager::ActiveLineageType()) + 1));
}

} // namespace game
