// The worlds of the game.
#pragma once

#include "engine/core/event.h"
#include "game/app/manager_singleton.h"

namespace game {

class LineageManager : public ManagerSingleton<LineageManager> {
	COMPONENT(LineageManager, ManagerSingleton<LineageManager>)
	static void setup() {}
	static inline engine::Event<> on_lineage_changed_event;
};

} // namespace game
