// Finds content files that were damaged or lost, as by an interrupted copy or update of the game.
#pragma once

#include <string>

namespace game {

class ContentCheck {
public:
	// Returns the first damage, as in "data/AppInfo.xml:3: ...", or an empty string. Damage is a file that
	// cannot be read, a missing one that the program or another file names, and a misspelt element or class.
	// Neither the save nor the language is needed.
	static std::string find_damage();
};

} // namespace game
