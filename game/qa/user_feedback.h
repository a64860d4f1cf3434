// Sends the player's feedback by e-mail.
#pragma once

namespace game {

// Placeholder: sending is not implemented.
class UserFeedback {
public:
	static bool IsAvailable() { return false; }
};

} // namespace game
