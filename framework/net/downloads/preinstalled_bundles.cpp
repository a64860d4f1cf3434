#include "framework/net/downloads/preinstalled_bundles.h"

#include "engine/core/content_folder.h"
#include "engine/system/files.h"
#include "framework/net/downloads/download_manager.h"
#include "framework/runtime/device/app_ids.h"

namespace hadrix {

std::string PreinstalledBundles::Folder() { return "DLC/" + AppIDs::InternalGameID() + "/bundles"; }

void PreinstalledBundles::copy_to_cache()
{
	const std::string from = engine::content_folder() + "/" + Folder() + "/";
	const std::string to = DownloadManager::CacheDirectory() + "/";
	if (!engine::create_folders(to)) return; // the download manager reports it
	for (const engine::FolderEntry& file : engine::list_folder(from)) {
		const std::optional<std::string> bytes = engine::read_file(from + file.name);
		const std::string path = to + file.name;
		if (!bytes || engine::read_file(path) == bytes) continue;
		// Unlike replace_file(), this does not wait for the disk: the next start repairs a damaged copy.
		if (!engine::delete_recursively(path) || !engine::append_to_file(path, *bytes))
			engine::delete_recursively(path);
	}
}

} // namespace hadrix
