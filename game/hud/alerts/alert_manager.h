// The badges that say where something waits.
#pragma once

#include "engine/core/event.h"
#include "game/base/manager_singleton.h"
#include "game/enums/alert_type.h"
#include "game/enums/suppression_type.h"

namespace game {

class AlertManager : public ManagerSingleton<AlertManager> {
	COMPONENT(AlertManager, ManagerSingleton<AlertManager>)
	static void setup() {}
	static void refresh() {}
	static inline engine::Event<AlertType, int32_t /*count*/> on_alert_active_event;
	static int32_t get_num_active(AlertType type);
	static AlertType get_active(const std::vector<AlertType>& types) // the first that is
	{
		for (const AlertType type : types)
			if (get_num_active(type) > 0) return type;
		return AlertType::Invalid;
	}
	static void suppress(AlertType, SuppressionType) {}
};

} // namespace game
