// The bundles that are installed with the program, so that a new player never waits for a download.
#pragma once

#include <string>

namespace hadrix {

class PreinstalledBundles {
public:
	// Lies in the cache folder and lists the files that have been copied there.
	static constexpr const char* LIST_FILE_NAME = "preinstalled.json";

	static std::string Folder(); // in the content folder; its files are named as in the cache

	// Copies the bundles into the download manager's cache at the first start, and again after an update has
	// changed them. Call it before DownloadManager::initialize(). A bundle that cannot be copied, or is lost
	// later, is downloaded like any other.
	static void copy_to_cache();
};

} // namespace hadrix
