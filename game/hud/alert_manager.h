// The badges that say where something waits.
#pragma once

#include "game/app/manager_singleton.h"

namespace game {

class AlertManager : public ManagerSingleton<AlertManager> {
	COMPONENT(AlertManager, ManagerSingleton<AlertManager>)
	static void setup() {}
	static void refresh() {}
};

} // namespace game
