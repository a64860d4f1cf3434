// The player's account with the device's games service.
#pragma once

namespace game {

// Placeholder: signing in to the games service is not implemented.
class GameSocialManager {
public:
	static void setup() {}
};

} // namespace game
