// Something that the player is given.
#pragma once

#include "engine/core/event.h"
#include "game/enums/reward_source.h"
#include "game/enums/tier_type.h"

namespace game {

class RewardBase {
public:
	game::RewardSource RewardSource() const { return game::RewardSource::Invalid; }
	game::TierType TierType() const { return game::TierType::Invalid; }

	static inline engine::Event<const std::shared_ptr<RewardBase>&> on_reward_claimed_event;
};

} // namespace game
