/*
 * Searches for the content folder once, on first use, and keeps the result in one string that a
 * replacement overwrites in place.
 */
#include "engine/core/content_folder.h"

#include "engine/core/log.h"

#include <filesystem>

namespace engine {

static std::string find_content_folder()
{
	std::error_code error;
	std::filesystem::path folder = std::filesystem::read_symlink("/proc/self/exe", error);
	// For /opt/game/bin/app this tries /opt/game/bin, /opt/game, /opt and finally /. An unreadable
	// link gives an empty path, which skips the loop.
	while (folder.has_relative_path()) {
		folder = folder.parent_path();
		if (std::filesystem::is_directory(folder / "content", error)) return folder / "content";
	}
	log_error("There is no folder \"content\" beside the program or above it.");
	return {};
}

static std::string& folder()
{
	static std::string s_folder = find_content_folder();
	return s_folder;
}

const std::string& content_folder() { return folder(); }
void set_content_folder(std::string path) { folder() = std::move(path); }

} // namespace engine
