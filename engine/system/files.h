// Files of this installation. Paths are UTF-8. What fails answers so, and errno says why.
#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

// Where all that the program keeps lies: $TALLOWICK_DATA when set, else "tallowick" in the user's data home.
const std::string& data_folder();
void set_data_folder(std::string path); // for tests, before anything reads or writes there

// Puts the content in place of the old one, whole or not at all: whatever happens meanwhile, the file holds
// the old content or the new. On the disk when this answers true. Missing folders are made; new files are
// for the user's eyes only, an old one keeps its permissions. From any thread; the last writer wins.
[[nodiscard]] bool replace_file(const std::string& path, std::string_view content);
[[nodiscard]] bool append_to_file(const std::string& path, std::string_view content);
std::optional<std::string>
read_file(const std::string& path); // none when it can't be read; empty is a content

bool file_exists(const std::string& path);                      // a file or a folder
bool move_file(const std::string& from, const std::string& to); // replaces what is there
bool delete_recursively(
    const std::string& path);                 // links go, what they lead to stays; true when nothing is left
bool create_folders(const std::string& path); // with those above it; true also when it was there

// Claims the data folder until this process ends, however it ends. Returns false when another process holds
// it. Where locks are not available, or the folder cannot be opened, it returns true.
[[nodiscard]] bool lock_data_folder();

struct FolderEntry {
	std::string name;
	bool is_folder = false;
	int64_t size = 0; // bytes of a file
};
std::vector<FolderEntry> list_folder(const std::string& path); // by name; empty when it can't be read

int64_t file_size(const std::string& path);   // -1 when there is none
int64_t free_space(const std::string& path);  // bytes of its volume that the user may still fill; -1 unknown
int64_t total_space(const std::string& path); // likewise of the whole volume

} // namespace engine
