// Lasting advantages.
#pragma once

namespace game {

class PerkManager {
public:
	static void setup() {}
};

} // namespace game
