// Operations on files and folders. Failures come as std::system_error. Links to folders are never followed.
#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

namespace hadrix {

enum class SearchOption { TopDirectoryOnly, AllDirectories };

class FileHelper {
public:
	static constexpr int32_t SPLIT_FILE_READ_BUFFER_SIZE_BYTES = 4096;

	// Deletes a file, or a folder recursively, even if it is write-protected.
	static void delete_file_system_info(const std::string& file_system_info);
	// An empty new_name keeps the file's name. Does nothing if the source file does not exist.
	static void copy_file(const std::string& src_file, const std::string& dest_dir,
	                      const std::string& new_name = {});
	static void copy_directory(const std::string& src_dir, const std::string& dest_dir,
	                           bool only_copy_files_in_root);
	// Splits a file into chunks and returns their paths: output_base_path with 0, 1, 2 ... appended. Returns
	// nullopt if a path or the chunk size is missing.
	static std::optional<std::vector<std::string>>
	split_file(const std::string& input_path, const std::string& output_base_path, int32_t chunk_size);
	static void set_path_writeable(const std::string& path);
	// Returns target_path relative to the folder that contains working_path.
	static std::string make_relative_path(const std::string& working_path, const std::string& target_path);
	static std::vector<std::string> get_files(const std::string& path, const std::string& pattern,
	                                          SearchOption search_options);
	static std::string get_path_extension(const std::string& path); // includes the dot
};

} // namespace hadrix
