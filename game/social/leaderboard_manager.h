// Posts scores to the leaderboards.
#pragma once

namespace game {

// Placeholder: posting scores is not implemented.
class LeaderboardManager {
public:
	static void post_scores() {}
};

} // namespace game
