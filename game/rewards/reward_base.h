// Something that the player is given.
#pragma once

#include "engine/core/event.h"

namespace game {

class RewardBase {
public:
	static inline engine::Event<> on_reward_claimed_event;
};

} // namespace game
