// Builds the description of a perk in the player's language.
#pragma once

#include <string>

namespace game {

class PerkDefinition;

class PerkLocalization {
public:
	// The description key decides how the value and the qualifiers are worded. Returns an empty text for
	// null, and the unique id for a perk without a key.
	static std::string get_description(const PerkDefinition* definition);
};

} // namespace game
