// Opening and closing cached bundles.
#include "framework/device/crash_detection_manager.h"
#include "framework/net/downloads/download_manager.h"
#include "framework/services/metrics/metrics_keys.h"

#include <utility>

namespace hadrix {

using Keys = MetricsKeysDLC;

DownloadManager::Bundle DownloadManager::get_loaded_bundle(Id id) const
{
	const auto at = m_loaded_asset_bundles.find(id);
	return at == m_loaded_asset_bundles.end() ? nullptr : at->second;
}

// Returns 0, which skips the test, for an older minor of the offered major: such a file is still usable, but
// the manifest no longer holds its checksum.
uint32_t DownloadManager::get_checksum(const BundleMetadata& file) const
{
	// A bundle without an offer has no checksum to test against either. With 3.2 offered, a file
	// of 3.1 gives 0 and one of 3.2 gives the build's checksum, or 0 if it has none.
	const Build* const offer = find_offer(file.BundleID);
	if (!offer) return 0;
	const bool is_older_minor =
	    file.Version.Major == offer->Version.Major && file.Version.Minor < offer->Version.Minor;
	return is_older_minor ? 0 : offer->engine_crc.value_or(0);
}

DownloadManager::Bundle DownloadManager::open_file(const BundleMetadata& file) const
{
	return engine::AssetBundle::open(file.FileInfo, get_checksum(file));
}

DownloadManager::Bundle DownloadManager::load_bundle(std::string id)
{
	if (is_bundle_loaded(id)) return get_loaded_bundle(id);
	// While load_bundle_routine() works on the same id, this gives null instead of opening the
	// file twice.
	if (m_active_load_bundle_requests.contains(id) || !is_bundle_downloaded(id)) return nullptr;
	// A copy, because discard() removes the record and the version is still needed for the report.
	const BundleMetadata file = m_cached_asset_bundles.at(id);
	if (const Bundle bundle = open_file(file)) return m_loaded_asset_bundles[id] = bundle;
	discard(m_cached_asset_bundles, id);
	track(Keys::EVENT_LOAD_FAIL, {{Keys::PARAM_NAME, id}, {Keys::PARAM_TYPE, file.VersionString}});
	return nullptr;
}

void DownloadManager::load_bundle_async(std::string id)
{
	if (id.empty()) return on_bundle_load_failed_event(id);
	// This is only logged, and the load goes on.
	if (!m_server_manifest_validation_occurred)
		CrashDetectionManager::log_potentially_unsafe_action(
		    "DownloadManager",
		    "No server manifest verification undertaken before attempting to load bundle: " + id);
	start_routine(load_bundle_routine(std::move(id)));
}

engine::Routine DownloadManager::load_bundle_routine(std::string id)
{
	// A second request for an id in progress ends silently; the event of the first one answers
	// both.
	if (!m_active_load_bundle_requests.insert(id).second) co_return;
	Bundle bundle = get_loaded_bundle(id);
	if (!bundle) {
		if (!is_bundle_downloaded(id)) {
			// Cleared before the event, so that a listener can ask for the same bundle again at
			// once.
			m_active_load_bundle_requests.erase(id);
			co_return on_bundle_load_failed_event(id);
		}
		co_await engine::next_frame; // a bundle holds a few kilobytes, which need no other thread
		// Meanwhile the file may have been deleted, or replaced by a newer one.
		const BundleMetadata file =
		    is_bundle_downloaded(id) ? m_cached_asset_bundles.at(id) : BundleMetadata();
		bundle = open_file(file);
		if (!bundle) {
			m_active_load_bundle_requests.erase(id);
			discard(m_cached_asset_bundles, id);
			on_bundle_load_failed_event(id);
			co_return track(Keys::EVENT_LOAD_ASYNC_FAIL,
			                {{Keys::PARAM_NAME, id}, {Keys::PARAM_TYPE, file.VersionString}});
		}
		// Until these waits end, the bundle is not yet listed as loaded, and the active mark keeps
		// load_bundle() from opening it again.
		co_await engine::end_of_frame;
		co_await engine::end_of_frame;
		m_loaded_asset_bundles[id] = bundle;
	}
	m_active_load_bundle_requests.erase(id);
	on_bundle_load_succeeded_event(id, bundle);
}

void DownloadManager::unload_bundle(std::string id, bool unload_all_loaded_objects)
{
	if (id.empty()) return;
	if (const Bundle bundle = get_loaded_bundle(id)) {
		bundle->unload(unload_all_loaded_objects);
		on_bundle_unloaded_event(id);
		m_loaded_asset_bundles.erase(id);
	}
	// A newer file may have been waiting for this bundle to close. The scan must come first, since
	// it rebuilds the records that the manifest pruning then walks.
	if (!m_need_to_recheck_files_on_disk) return;
	determine_and_prune_files_on_disk();
	prune_bundles_using_manifest_info();
}

} // namespace hadrix
