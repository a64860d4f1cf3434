// Rewards for inviting friends.
#pragma once

#include <string>

namespace game {

// Placeholder: friend requests and their rewards are not implemented.
class FacebookRewardManager {
public:
	static void setup() {}
	static bool can_send_requests(const std::string& /*currency*/) { return false; }
	static bool IsAvailable() { return false; }
	static void clean_up_requests() {}
};

} // namespace game
