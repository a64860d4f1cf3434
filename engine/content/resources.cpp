#include "engine/content/resources.h"

#include "engine/core/content_folder.h"
#include "engine/system/files.h"

#include <algorithm>
#include <filesystem>

namespace engine {

namespace fs = std::filesystem;

std::optional<std::string> load_text(const std::string& path)
{
	return read_file(fs::path(content_folder()) / path);
}

std::vector<TextResource> load_texts(const std::string& folder)
{
	std::vector<TextResource> all;
	for (const std::string& path : content_files(folder))
		if (fs::path(path).parent_path() == fs::path(folder))
			if (auto text = load_text(path)) all.push_back({fs::path(path).stem(), std::move(*text)});
	return all;
}

std::vector<std::string> content_files(const std::string& folder, std::string_view ending)
{
	constexpr auto OPTIONS = fs::directory_options::skip_permission_denied; // which would throw
	std::vector<std::string> files;
	std::error_code error;
	const fs::path content = content_folder();
	for (const auto& entry : fs::recursive_directory_iterator(content / folder, OPTIONS, error)) {
		const std::string path = entry.path().lexically_relative(content);
		const bool is_hidden = path.starts_with('.') || path.find("/.") != std::string::npos;
		if (!is_hidden && entry.is_regular_file(error) && path.ends_with(ending)) files.push_back(path);
	}
	std::ranges::sort(files);
	return files;
}

bool is_of_kind(std::string_view path, std::string_view kind)
{
	const std::string whole = "/" + std::string(path), name = "/" + std::string(kind);
	return whole.ends_with(name + ".xml") || whole.find(name + "/") != whole.npos;
}

// Kept, because listing every folder takes milliseconds and the start asks for several kinds.
static const std::vector<std::string>& all_xml_files()
{
	static std::string s_folder;
	static std::vector<std::string> s_files;
	if (s_folder == content_folder()) return s_files;
	s_folder = content_folder();
	return s_files = content_files("", ".xml");
}

std::vector<std::string> content_files_of_kind(std::string_view kind)
{
	std::vector<std::string> files = all_xml_files();
	std::erase_if(files, [&](const std::string& path) { return !is_of_kind(path, kind); });
	return files;
}

} // namespace engine
