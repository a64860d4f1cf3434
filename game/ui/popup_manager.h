// All popups, and which comes next.
#pragma once

#include "game/app/manager_singleton.h"
#include "game/enums/ui_source.h"

namespace game {

class PopupManager : public ManagerSingleton<PopupManager> {
	COMPONENT(PopupManager, ManagerSingleton<PopupManager>)
	static void queue_pending_popups(UISource /*source*/, double /*delay*/) {}
};

} // namespace game
