// Mistakes in content files: each is written to the log with file and line, and nothing stops for it.
#pragma once

#include <string>
#include <string_view>
#include <vector>

namespace engine {

// Where something stands in a content file. The file is named as seen from the content folder.
struct ContentPlace {
	std::string_view file; // of a document, which stays
	int line = 0;
};

// The same mistake at the same place is reported once, however often it is met. Main thread only.
void report_mistake(ContentPlace place, const std::string& message);
const std::vector<std::string>& content_mistakes(); // "ui/popup.xml:12: ...", for the content checks
void forget_content_mistakes();                     // they would be reported again
inline std::string quoted(std::string_view text) { return '"' + std::string(text) + '"'; }

} // namespace engine
