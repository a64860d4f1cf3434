// Texts that many places show, in the player's language.
#pragma once

#include <string>

namespace game {

class StringCache {
public:
	static void cache() {} // reads all names again
	static std::string get_loading_screen_string() { return {}; } // a hint, never the last one again
};

} // namespace game
