// File system helpers. Paths are UTF-8. Failures are signalled by the return value, with the cause in errno.
#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

// The folder for all saved data: $TALLOWICK_DATA if set, else "tallowick" in the user's data home.
const std::string& data_folder();
void set_data_folder(std::string path); // for tests, before anything reads or writes there

// Replaces a file atomically: even after a crash it holds either the old or the new content. Returns true
// once the data is on disk. Creates missing folders. A new file is accessible only to the user; an existing
// one keeps its permissions. Thread-safe; the last writer wins.
[[nodiscard]] bool replace_file(const std::string& path, std::string_view content);
[[nodiscard]] bool append_to_file(const std::string& path, std::string_view content);
// Returns nullopt if the file cannot be read; an empty file gives an empty string.
std::optional<std::string> read_file(const std::string& path);

bool file_exists(const std::string& path);                      // a file or a folder
bool move_file(const std::string& from, const std::string& to); // overwrites the destination
// Removes symbolic links without following them. Returns true if the path no longer exists.
bool delete_recursively(const std::string& path);
bool create_folders(const std::string& path); // creates parents too; true if it already exists

// Claims the data folder until this process ends, however it ends. Returns false when another process holds
// it. Where locks are not available, or the folder cannot be opened, it returns true.
[[nodiscard]] bool lock_data_folder();

struct FolderEntry {
	std::string name;
	bool is_folder = false;
	int64_t size = 0; // bytes of a file
};
std::vector<FolderEntry> list_folder(const std::string& path); // sorted by name; empty on failure

int64_t file_size(const std::string& path); // bytes; -1 if there is no such file
// Bytes available to the user on the path's volume; -1 if unknown.
int64_t free_space(const std::string& path);
int64_t total_space(const std::string& path); // size of the path's volume in bytes; -1 if unknown

} // namespace engine
