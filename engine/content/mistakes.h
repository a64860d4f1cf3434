// Mistakes in content files. Each is logged with file and line, and loading continues.
#pragma once

#include <string>
#include <string_view>
#include <vector>

namespace engine {

// A location in a content file. The path is relative to the content folder.
struct ContentPlace {
	std::string_view file; // points into a cached Document, so it stays valid
	int line = 0;
};

// The same mistake at the same place is reported once, however often it is met. Main thread only.
void report_mistake(ContentPlace place, const std::string& message);
const std::vector<std::string>& content_mistakes(); // "ui/popup.xml:12: ...", for the content checks
void forget_content_mistakes(); // clears the list, so the same mistakes can be reported again
inline std::string in_quotes(std::string_view text) { return '"' + std::string(text) + '"'; }

} // namespace engine
