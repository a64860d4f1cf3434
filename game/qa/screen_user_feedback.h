// Where the player writes to the makers.
#pragma once

#include <cstdint>

namespace game {

class ScreenUserFeedback {
public:
	static int32_t NumEmailSent() { return 0; }
};

} // namespace game
