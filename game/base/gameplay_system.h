// A feature of the game and the player level that unlocks it.
#pragma once

#include "game/enums/system_type.h"

namespace game {

struct GameplaySystem {
	game::SystemType SystemType = game::SystemType::Invalid;
	int32_t PlayerLevelRequirement = 0;

	bool is_newly_unlocked(int32_t level_previous, int32_t level_new) const
	{
		return level_new >= PlayerLevelRequirement && level_previous < PlayerLevelRequirement;
	}
};

} // namespace game
