// Screenshots of screens, popups and widgets.
#pragma once

#include <string>

namespace game {

// Screens and popups are opened in the running game, on a sample save and with sample arguments; other
// templates are drawn on their own. Both functions return true on success.
class Shots {
public:
	static bool save(const std::string& name, const std::string& path);
	static bool save_all(const std::string& folder); // and index.html, a page to leaf through
};

} // namespace game
