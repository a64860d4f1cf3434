// The bundles that are installed with the program, so that a player never waits for a download.
#pragma once

#include <string>

namespace hadrix {

class PreinstalledBundles {
public:
	static std::string Folder(); // in the content folder; its files are named as in the cache

	// Copies each bundle into the download manager's cache unless an identical file is there, which also
	// repairs a damaged cache. Call it before DownloadManager::initialize(), which deletes the copies that
	// are outdated or withdrawn. A bundle that cannot be copied is downloaded like any other.
	static void copy_to_cache();
};

} // namespace hadrix
