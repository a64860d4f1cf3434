// The player's level and name.
#pragma once

#include "engine/core/event.h"
#include "game/app/manager_singleton.h"
#include "game/enums/system_type.h"

namespace game {

class PlayerManager : public ManagerSingleton<PlayerManager> {
	COMPONENT(PlayerManager, ManagerSingleton<PlayerManager>)
	static void setup() {}
	static void refresh() {}
	static inline engine::Event<int32_t /*previous*/, int32_t> on_player_level_changed_event;
	static inline engine::Event<> on_player_level_pending_event;
	static int32_t Level() { return 1; }
	static int32_t MaxLevel() { return INT32_MAX; }
	static bool IsPendingLevelUp() { return false; }
	static int32_t get_level_from_xp(double /*xp*/) { return Level(); }
	static int32_t get_level_requirement(SystemType) { return -1; } // -1: none
};

} // namespace game
