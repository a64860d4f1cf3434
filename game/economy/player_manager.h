// The player's level and name.
#pragma once

#include "engine/core/event.h"
#include "game/app/manager_singleton.h"

namespace game {

// The level is a constant 1 and not read from a save, so a higher requirement, such as the VIP
// video's 5, is not met.
class PlayerManager : public ManagerSingleton<PlayerManager> {
	COMPONENT(PlayerManager, ManagerSingleton<PlayerManager>)
	static void setup() {}
	static void refresh() {}
	static inline engine::Event<int32_t /*previous*/, int32_t> on_player_level_changed_event;
	static int32_t Level() { return 1; }
	static int32_t MaxLevel() { return INT32_MAX; }
};

} // namespace game
