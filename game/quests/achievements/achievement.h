// One achievement and its tiers.
#pragma once

#include "engine/core/event.h"

namespace game {

// Placeholder: the achievement's definition, progress and rewards are not implemented.
class Achievement {
public:
	static inline engine::Event<> on_achievement_claimed_event;
	static inline engine::Event<> on_achievement_tier_complete_event;
};

} // namespace game
