/*
 * Copies, splits, lists and deletes files and folders, mostly through std::filesystem. Folder
 * copies and searches work by recursion, and a folder copy hands its files to copy_file(). Several
 * methods return quietly when a path is empty, while set_path_writeable() logs a failed permission
 * change instead of throwing.
 */
#include "framework/runtime/device/file_helper.h"

#include "engine/core/log.h"
#include "engine/system/files.h"

#include <algorithm>
#include <cerrno>
#include <filesystem>
#include <fnmatch.h>
#include <fstream>

namespace hadrix {

namespace fs = std::filesystem;

void FileHelper::delete_file_system_info(const std::string& file_system_info)
{
	if (!file_system_info.empty() && !engine::delete_recursively(file_system_info))
		throw std::system_error(errno, std::generic_category(), file_system_info);
}

void FileHelper::copy_file(const std::string& src_file, const std::string& dest_dir,
                           const std::string& new_name)
{
	if (src_file.empty() || dest_dir.empty() || !fs::is_regular_file(src_file)) return;
	fs::create_directories(dest_dir);
	const fs::path name = new_name.empty() ? fs::path(src_file).filename() : fs::path(new_name);
	// A file of the same name in the destination is replaced.
	fs::copy_file(src_file, dest_dir / name, fs::copy_options::overwrite_existing);
}

void FileHelper::copy_directory(const std::string& src_dir, const std::string& dest_dir,
                                bool only_copy_files_in_root)
{
	if (src_dir.empty() || dest_dir.empty() || !fs::is_directory(src_dir)) return;
	// Listed first: the destination may be made inside the source.
	const std::vector<fs::directory_entry> entries(fs::directory_iterator(src_dir), fs::directory_iterator{});
	fs::create_directories(dest_dir);
	for (const fs::directory_entry& entry : entries) {
		if (entry.is_symlink()) continue; // it may lead out of the folder
		// Special files such as sockets also come this way, but copy_file() skips whatever is not
		// a regular file.
		if (!entry.is_directory())
			copy_file(entry.path(), dest_dir);
		else if (!only_copy_files_in_root)
			copy_directory(entry.path(), fs::path(dest_dir) / entry.path().filename(),
			               /*only_copy_files_in_root=*/false);
	}
}

std::optional<std::vector<std::string>>
FileHelper::split_file(const std::string& input_path, const std::string& output_base_path, int32_t chunk_size)
{
	if (input_path.empty() || output_base_path.empty() || chunk_size <= 0) return {};
	std::ifstream input;
	// With exceptions on, a read that comes up short throws instead of writing stale buffer
	// contents to a chunk.
	input.exceptions(std::ios::badbit | std::ios::failbit);
	input.open(input_path, std::ios::binary);
	const int64_t size = int64_t(fs::file_size(input_path));
	std::vector<std::string> chunks;
	char buffer[SPLIT_FILE_READ_BUFFER_SIZE_BYTES];
	// A file of 10 bytes with a chunk size of 4 gives starts 0, 4 and 8, so chunks 0, 1 and 2 hold
	// 4, 4 and 2 bytes. An empty file gives an empty list and no chunks.
	for (int64_t start = 0; start < size; start += chunk_size) {
		chunks.push_back(output_base_path + std::to_string(chunks.size()));
		// A write-protected chunk left at this path would otherwise make the open below fail.
		set_path_writeable(chunks.back());
		std::ofstream chunk;
		chunk.exceptions(std::ios::badbit | std::ios::failbit);
		chunk.open(chunks.back(), std::ios::binary);
		for (int64_t rest = std::min<int64_t>(chunk_size, size - start); rest > 0;) {
			const int64_t count = std::min<int64_t>(rest, sizeof buffer);
			input.read(buffer, count);
			chunk.write(buffer, count);
			rest -= count;
		}
		// Closed explicitly because a failed final flush throws here, whereas the destructor would
		// hide it.
		chunk.close();
	}
	return chunks;
}

void FileHelper::set_path_writeable(const std::string& path)
{
	std::error_code failure;
	// Changing permissions follows links, so without this check the link's target would be
	// changed.
	if (!engine::file_exists(path) || fs::is_symlink(path, failure)) return;
	fs::permissions(path, fs::perms::owner_write, fs::perm_options::add, failure);
	if (failure)
		engine::log_error("FileHelper: set_path_writeable: Failed with exception: " + failure.message());
}

std::string FileHelper::make_relative_path(const std::string& working_path, const std::string& target_path)
{
	// Works on the text of the paths without looking at the disk. With working_path /a/b/c.txt and
	// target_path /a/d/e.txt, the base is /a/b and the result ../d/e.txt.
	return fs::path(target_path).lexically_relative(fs::path(working_path).parent_path());
}

std::vector<std::string> FileHelper::get_files(const std::string& path, const std::string& pattern,
                                               SearchOption search_options)
{
	std::vector<std::string> files;
	for (const fs::directory_entry& entry : fs::directory_iterator(path)) {
		if (!entry.is_directory()) {
			// With no flags set, a leading dot is not special: the pattern * matches hidden files
			// too.
			if (fnmatch(pattern.c_str(), entry.path().filename().c_str(), 0) == 0)
				files.push_back(entry.path());
		} else if (search_options == SearchOption::AllDirectories && !entry.is_symlink())
			std::ranges::move(get_files(entry.path(), pattern, search_options), std::back_inserter(files));
	}
	// Directory iteration has no defined order; sorting makes the result repeatable.
	std::ranges::sort(files);
	return files;
}

std::string FileHelper::get_path_extension(const std::string& path)
{
	if (path.find('\0') != path.npos) {
		engine::log_error("FileHelper: get_path_extension: could not parse path as expected: " + path);
		return {};
	}
	const size_t dot = path.rfind('.'), slash = path.rfind('/');
	// The dot must be in the last path component and have text after it: a.tar.gz gives .gz, while
	// dir.d/file and name. give an empty string. A name such as .profile counts as an extension in
	// full.
	const bool has_one = dot != path.npos && dot + 1 < path.size() && (slash == path.npos || dot > slash);
	return has_one ? path.substr(dot) : std::string();
}

} // namespace hadrix
