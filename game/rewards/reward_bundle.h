// Several rewards at once.
#pragma once

#include "engine/core/class.h"
#include "engine/core/event.h"

namespace game {

class RewardBundle : public engine::Record {
	RECORD(RewardBundle, engine::Record)
	bool IsClaimed() const { return false; }
	static inline engine::Event<> on_reward_bundle_claimed_event;
};

} // namespace game
