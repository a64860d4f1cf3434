// What the player is given, and how much of it.
#pragma once

#include "game/enums/tier_type.h"

namespace game {

class RewardManager {
public:
	static int32_t get_num_rewards(TierType tier_type) // that a draw of this tier yields
	{
		switch (tier_type) {
		case TierType::Wood: return 1;
		case TierType::Stone: return 2;
		case TierType::Bronze: return 3;
		case TierType::Silver: return 4;
		case TierType::Gold: return 5;
		case TierType::Platinum: return 6;
		default: return 0;
		}
	}
};

} // namespace game
