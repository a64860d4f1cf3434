// Plain text files of the content folder, by path: "remote_values.json".
#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

struct TextResource {
	std::string name; // file name without the extension
	std::string text;
};

std::optional<std::string> load_text(const std::string& path);   // nullopt if the file does not exist
std::vector<TextResource> load_texts(const std::string& folder); // all files in it, sorted by name

// Lists the files under a content folder recursively, as sorted paths relative to content/. `ending` filters
// by suffix. Hidden files and folders, such as "._Main.xml" and ".idea", belong to editors and other
// systems and are left out.
std::vector<std::string> content_files(const std::string& folder, std::string_view ending = {});

// Whether a file holds that kind of thing ("sprites"): it is named so, or lies below a folder of that name.
bool is_of_kind(std::string_view path, std::string_view kind);
std::vector<std::string> content_files_of_kind(std::string_view kind); // XML files of all features, sorted

} // namespace engine
