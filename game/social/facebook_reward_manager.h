// Rewards for inviting friends.
#pragma once

#include <string>

namespace game {

class FacebookRewardManager {
public:
	static void setup() {}
	static bool can_send_requests(const std::string& /*currency*/) { return false; }
};

} // namespace game
