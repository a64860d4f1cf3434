#include "framework/net/downloads/preinstalled_bundles.h"

#include "engine/core/content_folder.h"
#include "engine/system/files.h"
#include "framework/net/downloads/download_manager.h"
#include "framework/runtime/device/app_ids.h"
#include "framework/runtime/text/json_utility.h"

#include <filesystem>

namespace hadrix {

std::string PreinstalledBundles::Folder() { return "DLC/" + AppIDs::InternalGameID() + "/bundles"; }

// Does not wait for the disk, as replace_file() would: a damaged bundle is found when it is opened.
static bool write(const std::string& path, const std::string& content)
{
	if (engine::delete_recursively(path) && engine::append_to_file(path, content)) return true;
	engine::delete_recursively(path);
	return false;
}

void PreinstalledBundles::copy_to_cache()
{
	const std::string from = engine::content_folder() + "/" + Folder() + "/";
	const std::string to = DownloadManager::CacheDirectory() + "/";
	const std::vector<engine::FolderEntry> files = engine::list_folder(from);
	engine::ValueList names;
	for (const engine::FolderEntry& file : files) names.push_back(file.name);
	const std::string list = JSONUtility::encode_json(names).value_or("");
	if (engine::read_file(to + LIST_FILE_NAME) == list) return;

	std::error_code ignored; // the download manager reports a folder that cannot be created
	std::filesystem::create_directories(to, ignored);
	for (const engine::FolderEntry& file : files) {
		const std::optional<std::string> bytes = engine::read_file(from + file.name);
		if (!bytes || !write(to + file.name, *bytes)) return;
	}
	write(to + LIST_FILE_NAME, list); // last, so that an interrupted copy is repeated
}

} // namespace hadrix
