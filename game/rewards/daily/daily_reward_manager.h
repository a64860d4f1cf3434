// The reward for coming every day.
#pragma once

namespace game {

class DailyRewardManager {
public:
	static void setup() {}
	static bool IsAvailable() { return false; }
};

} // namespace game
