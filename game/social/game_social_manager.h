// The player's account with the device's games service.
#pragma once

namespace game {

class GameSocialManager {
public:
	static void setup() {}
};

} // namespace game
