// Rewards for inviting friends.
#pragma once

namespace game {

class FacebookRewardManager {
public:
	static void setup() {}
};

} // namespace game
