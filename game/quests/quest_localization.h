// The text that tells the player what a quest asks for.
#pragma once

#include <string>

namespace game {

class Quest;

class QuestLocalization {
public:
	// Formats the definition's text with the goal and the attribute that its key is about. Returns an empty
	// text for null and for a quest without a key.
	static std::string get_description(const Quest* quest);
};

} // namespace game
