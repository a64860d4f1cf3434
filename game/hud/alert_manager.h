// The badges that say where something waits.
#pragma once

#include "game/app/manager_singleton.h"
#include "game/enums/alert_type.h"
#include "game/enums/suppression_type.h"

namespace game {

class AlertManager : public ManagerSingleton<AlertManager> {
	COMPONENT(AlertManager, ManagerSingleton<AlertManager>)
	static void refresh() {}
	static void suppress(AlertType, SuppressionType) {}
};

} // namespace game
