// Content bundles that are downloaded while the game runs.
// Placeholder: manifests and downloading, loading and deleting bundles; every bundle counts as downloaded.
#pragma once

#include "engine/core/event.h"

#include <map>
#include <string>

namespace hadrix {

class DownloadManager {
public:
	enum class ErrorStatus {
		None,
		UnknownError,
		SystemNotReady,
		NotEnoughDiskSpace,
		DownloadError,
		DiskWriteError,
		FilesizeMismatch,
		WifiUnavailable,
		UnavailableBundleId
	};
	using Id = const std::string&;

	static bool IsSystemReady() { return true; }
	static bool IsBusy();
	static bool is_bundle_downloaded(Id id) { return !s_missing.contains(id); }
	static float get_download_progress(Id id); // 0 to 1

	static inline engine::Event<> on_system_ready_event;
	static inline engine::Event<Id> on_bundle_deleted_event;
	static inline engine::Event<Id> on_bundle_download_start_event;
	static inline engine::Event<Id> on_bundle_download_succeeded_event;
	static inline engine::Event<Id> on_bundle_loaded_event;
	static inline engine::Event<Id> on_bundle_unloaded_event;
	static inline engine::Event<Id, ErrorStatus> on_bundle_download_failed_event;

	// Download progress (0 to 1) of each missing bundle, by id. Empty while all content ships with the
	// program.
	static inline std::map<std::string, float> s_missing;
};

inline bool DownloadManager::IsBusy()
{
	for (const auto& [id, progress] : s_missing)
		if (progress > 0) return true;
	return false;
}

inline float DownloadManager::get_download_progress(Id id)
{
	const auto at = s_missing.find(id);
	return at == s_missing.end() ? 1 : at->second;
}

} // namespace hadrix
