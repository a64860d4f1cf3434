// Shows a currency that the player has got.
#pragma once

#include <memory>

namespace game {

class RewardBase;

class PopupReward {
public:
	static void queue(const std::shared_ptr<RewardBase>& /*reward*/, bool /*is_animated*/) {}
};

} // namespace game
