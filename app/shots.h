// Screenshots of screens, popups, toasts, tutorial steps and widgets.
#pragma once

#include <functional>
#include <string>

namespace game {

// Screens, popups, toasts, tutorial steps and whatever has a Sample are shown in the running game, on a
// sample save; other templates are drawn on their own. The save functions return true on success.
class Shots {
public:
	static bool save(const std::string& name, const std::string& path);
	// Calls `save_one` for each template in a child process, so that no sample leaves anything in the picture
	// of another, and writes index.html, a page to leaf through. `save_one` returns the child's exit code.
	// Prints "@DONE/ALL" after each, which the scripts show as progress. The caller must not have started any
	// thread.
	using SaveOne = int (*)(const std::string& name, const std::string& path);
	static bool save_all(const std::string& folder, SaveOne save_one);

	// These show a piece, or every screen, popup and toast, in the running sample game, and call `look` with
	// its name when its entrance is over.
	using Look = std::function<void(const std::string& name)>;
	static void show(const std::string& name, const Look& look);
	static void show_each(const Look& look);
};

} // namespace game
