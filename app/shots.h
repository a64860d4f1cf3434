// Pictures of what the game can show.
#pragma once

#include <string>

namespace game {

// Screens and popups are opened in the running game, on a sample save and with sample arguments; parts of
// them are drawn by themselves. Answers whether all went well.
class Shots {
public:
	static bool save(const std::string& name, const std::string& path);
	static bool save_all(const std::string& folder); // and index.html, a page to leaf through
};

} // namespace game
