#include "game/habitat_ui/habitat/widget_habitat_socket_unlocked.h"

namespace game {

void WidgetHabitatSocketUnlocked::populate(HabitatType habitat_type)
{
	habitat_type == HabitatType::Invalid ? dismiss() : show();
}

} // namespace game
