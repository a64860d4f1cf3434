// Best lists among friends.
#pragma once

namespace game {

class LeaderboardManager {
public:
	static void post_scores() {}
};

} // namespace game
