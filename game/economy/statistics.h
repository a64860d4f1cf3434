// What the player did, counted.
#pragma once

namespace game {

class Statistics {
public:
	static void setup() {}
};

} // namespace game
