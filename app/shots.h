// Screenshots of screens, popups and widgets.
#pragma once

#include <functional>
#include <string>

namespace game {

// Screens and popups are opened in the running game, on a sample save and with sample arguments; other
// templates are drawn on their own. The save functions return true on success.
class Shots {
public:
	static bool save(const std::string& name, const std::string& path);
	static bool save_all(const std::string& folder); // and index.html, a page to leaf through

	// Shows every screen, popup and sample toast in the running sample game, and calls `look` with the name
	// of each when its entrance is over.
	using Look = std::function<void(const std::string& name)>;
	static void show_each(const Look& look);
};

} // namespace game
