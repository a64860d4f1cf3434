// The screen from which the player sends feedback.
#pragma once

#include <cstdint>

namespace game {

// Placeholder: the screen and sending feedback are not implemented.
class ScreenUserFeedback {
public:
	static int32_t NumEmailSent() { return 0; }
};

} // namespace game
