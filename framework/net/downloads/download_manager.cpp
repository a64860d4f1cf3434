/*
 * Starts the download system and supplies its addresses and diagnostics. initialize() brings the
 * cached files and the cached manifest together, then subscribes to application resume,
 * reconnection and status requests, and starts the routine that keeps refreshing the download
 * queue. Resuming and reconnecting both lead to a manifest check, limited by
 * try_download_server_manifest(). BaseDownloadUrl() chooses the store once and remembers it, and
 * the status report combines the folder's contents with the two history buffers.
 */
#include "framework/net/downloads/download_manager.h"

#include "engine/system/files.h"
#include "engine/values/format.h"
#include "framework/device/crash_detection_manager.h"
#include "framework/net/downloads/download_settings.h"
#include "framework/runtime/device/app_ids.h"
#include "framework/runtime/device/platforms.h"
#include "framework/runtime/device/qa_toolkit.h"
#include "framework/runtime/diagnostics/debug_manager.h"
#include "framework/runtime/diagnostics/text_alert_display.h"
#include "framework/runtime/lifecycle/coroutine_manager.h"
#include "framework/runtime/numbers/qv_date_time.h"
#include "framework/runtime/scene/persistent_object.h"
#include "framework/runtime/text/mini_json_extensions.h"
#include "framework/services/metrics/metrics.h"
#include "framework/services/session/network_state_manager.h"
#include "framework/services/session/session_manager.h"

#include <utility>

namespace hadrix {

DownloadManager& DownloadManager::Instance() { return persistent_component(s_instance, MANAGER_OBJECT_NAME); }

void DownloadManager::initialize(bool purge_cached_bundles)
{
	// The flag is set before the first step that can fail, so a call after a failed one returns
	// here too.
	if (std::exchange(s_has_init_been_called, true)) return;
	if (!create_or_get_cache_directory()) return on_system_init_failed_event();
	// The order matters: the scan records what is on disk, the manifest then yields the offers,
	// and only with both can the cached bundles be pruned against the manifest.
	determine_and_prune_files_on_disk();
	load_cached_manifest();
	determine_available_bundles_for_download();
	prune_bundles_using_manifest_info();
	if (purge_cached_bundles) clear_cache(/*delete_manifest=*/false);

	// A bundle may have caused the crash, and a newer manifest may have withdrawn it.
	if (CrashDetectionManager::DidLastSessionCrash()) {
		download_server_manifest();
	} else {
		// After a normal exit the cached manifest is enough to become ready at once; the check for
		// a newer one follows and may be skipped as too recent.
		handle_get_manifest_finished(/*is_new_manifest=*/false);
		try_download_server_manifest();
	}
	SessionManager::OnApplicationResumeEvent().add<&DownloadManager::on_application_resume_listener>(this);
	NetworkStateManager::OnConnectedEvent.add<&DownloadManager::on_connected_listener>(this);
	StatusReport::subscribe(StatusReport::provider<&DownloadManager::on_request_status_listener>(this));
	CoroutineManager::Instance().start_coroutine(this, "download_queue_poll_routine",
	                                             download_queue_poll_routine());
}

engine::Routine DownloadManager::download_queue_poll_routine()
{
	// The loop has no exit of its own. It refreshes before the first wait, so downloads already
	// queued need not sit out a poll interval.
	for (;;) {
		refresh_download_queue();
		co_await DOWNLOAD_QUEUE_POLL_YIELD;
	}
}

// The argument is ignored: a resumed session asks for a check just as a new one does.
void DownloadManager::on_application_resume_listener(bool) { try_download_server_manifest(); }

void DownloadManager::on_connected_listener(bool is_connected)
{
	// Losing the connection needs no action here; only its return makes a check worthwhile.
	if (is_connected) try_download_server_manifest();
}

bool DownloadManager::IsBusy() const
{
	return m_is_downloading_manifest || !m_active_download_requests.empty() ||
	       !m_download_request_queue.empty();
}

// ---- Addresses

std::string DownloadManager::Platform() { return Platforms::IsiOS() ? "ios" : "android"; }

std::string DownloadManager::StorePath()
{
	return engine::format("v{0}/{1}/{2}", DLC_SYSTEM_VERSION, AppIDs::InternalGameID(), Platform());
}

std::string DownloadManager::ManifestDownloadUrl()
{
	const DownloadSettings& settings = DownloadSettings::Instance();
	// Only the kind of build decides here; a tester's choice of store is applied in
	// BaseDownloadUrl().
	return DebugManager::IsDebugBuild() ? settings.m_manifest_development_url
	                                    : settings.m_manifest_production_url;
}

// Returns the store that a tester chose, "Development" or "Release", or an empty string.
std::string DownloadManager::load_qatoolkit_override()
{
	const QAToolkit& toolkit = QAToolkit::Instance();
	if (!toolkit.is_qatoolkit_system_enabled(DOWNLOAD_MANAGER_OVERRIDE_ENABLED_KEY)) {
		toolkit.log("DownloadManager: Download Manager S3 Override is not enabled.");
		return {};
	}
	const std::string path =
	    engine::format("{0}/{1}/{1}.txt", toolkit.QAToolkitPath(), DOWNLOAD_MANAGER_SETTINGS_DIRECTORY_NAME);
	const std::string text = engine::read_file(path).value_or("");
	std::optional<engine::ValueMap> settings = MiniJsonExtensions::dictionary_from_json(text);
	// The file may hold a JSON object with the store under its key, or just the bare word. Text
	// that does not parse as an object, such as Release, is returned whole, and a file that cannot
	// be read gives an empty string.
	if (!settings || settings->empty()) return text;
	return (*settings)[DOWNLOAD_MANAGER_S3_OVERRIDE_KEY].get_or(std::string());
}

const std::string& DownloadManager::BaseDownloadUrl()
{
	// Later calls end here, so the override file is not read again and the alert is not repeated.
	// A change to the file therefore has no effect on an address already chosen.
	if (!m_cached_base_download_url.empty()) return m_cached_base_download_url;
	const std::string store = load_qatoolkit_override();
	m_s3_override_active = !store.empty();
	bool is_development = DebugManager::IsDebugBuild();
	// The match is exact: any other text, even one of these words with a line break after it,
	// leaves the choice to the kind of build.
	if (store == "Development" || store == "Release") {
		constexpr engine::Color BLUE{0, 0, 1, 1};
		is_development = store == "Development";
		TextAlertDisplay::Instance().display_debug_alert("DownloadManager URL Override set for S3 " + store,
		                                                 /*flashing=*/false, BLUE);
	}
	const DownloadSettings& settings = DownloadSettings::Instance();
	// The release address is a pattern that takes the game's short name, while the development
	// address is used as it stands.
	m_cached_base_download_url =
	    is_development ? settings.m_base_development_url
	                   : engine::format(settings.m_base_cloudfront_url, AppIDs::AbbreviatedGameName());
	return m_cached_base_download_url;
}

// ---- Diagnostics

void DownloadManager::track(const char* event_name, engine::ValueMap data)
{
	Metrics::track_event_normal(MetricEventData(event_name, std::move(data)));
}

HistoryBuffer& DownloadManager::FileCacheHistory()
{
	// The buffer is made on the first call, and later calls return the same one.
	if (!m_file_cache_history)
		m_file_cache_history.emplace(MAX_NUM_FILE_CACHE_HISTORY, FILE_CACHE_HISTORY_SAVE_KEY, '|');
	return *m_file_cache_history;
}

HistoryBuffer& DownloadManager::DownloadHistory()
{
	if (!m_action_history) m_action_history.emplace(MAX_NUM_DOWNLOAD_HISTORY, DOWNLOAD_HISTORY_SAVE_KEY, '|');
	return *m_action_history;
}

void DownloadManager::add_file_cache_history(const std::string& name, const std::string& version)
{
	// An entry reads like "maps version 1.2 on <time>", with the time taken at this call.
	FileCacheHistory().Add(
	    engine::format(FILE_CACHE_HISTORY_FORMAT, name, version, QVDateTime::Now().text()));
}

static std::string history_lines(const HistoryBuffer& history)
{
	std::string lines;
	for (const std::string& entry : history)
		if (!entry.empty()) lines += "\t\t" + entry + "\n";
	return lines;
}

StatusReport::Status DownloadManager::on_request_status_listener()
{
	std::string text = engine::format("\tCurrent Manifest Version: {0}\n", CurrentManifestVersion());
	text += "\tCache Directory Files:\n";
	// This lists the folder itself rather than the manager's records, so the report also shows
	// files that no record covers.
	for (const engine::FolderEntry& file : engine::list_folder(CacheDirectory()))
		if (!file.is_folder) text += engine::format("\t\t{0} - {1}b\n", file.name, file.size);
	text += "\tFile Cache History:\n" + history_lines(FileCacheHistory());
	text += "\tDownload History:\n" + history_lines(DownloadHistory());
	StatusReport::Status status{"Hadrix", "DownloadManager", text, {}};
	// The manifest is attached by path, and only if it exists, as it may not on a run that has
	// never downloaded one.
	if (engine::file_exists(ManifestPath())) status.additional_files.push_back(ManifestPath());
	return status;
}

} // namespace hadrix
