// Finds content files that were damaged or lost, as by an interrupted copy or update of the game.
#pragma once

#include <string>

namespace game {

class ContentCheck {
public:
	// Returns where the first damage is and what is wrong there, or an empty string: "data/AppInfo.xml:3:
	// ...". Any file that cannot be read counts as damage. What is missing counts if the game would crash
	// without it, or drop progress from the save. Neither the save nor the language is needed.
	static std::string find_damage();
};

} // namespace game
