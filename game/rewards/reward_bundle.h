// Several rewards at once.
#pragma once

#include "engine/core/event.h"

namespace game {

class RewardBundle {
public:
	static inline engine::Event<> on_reward_bundle_claimed_event;
};

} // namespace game
