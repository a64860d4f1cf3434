// Content bundles that are downloaded while the game runs: their manifest, their cache, and loading them.
#pragma once

#include "engine/content/asset_bundle.h"
#include "engine/core/event.h"
#include "engine/objects/component.h"
#include "engine/values/date.h"
#include "engine/values/enum.h"
#include "framework/net/downloads/download_manifest.h"
#include "framework/runtime/collections/history_buffer.h"
#include "framework/runtime/diagnostics/status_report.h"

#include <map>
#include <memory>
#include <optional>
#include <set>
#include <string>
#include <vector>

namespace hadrix {

class DownloadManagerApiRelay;
class DownloadRequest;
class QVServerRelay;

// The manifest offers one build of each bundle. A download appends that build's chunks to a file in the cache
// folder, whose name says how far it has come, so it can resume after a restart. Results are reported by the
// static events. An empty id is never valid. Operations that raise events take the id by value, because a
// listener may drop the record that held it.
class DownloadManager : public engine::Component {
	COMPONENT(DownloadManager, engine::Component)

	CLASS_ENUM(ErrorStatus, None = 0, UnknownError, SystemNotReady, NotEnoughDiskSpace, DownloadError,
	           DiskWriteError, FilesizeMismatch, WifiUnavailable, UnavailableBundleId)
	class ChunkedDownloadRequest;
	using Id = const std::string&;
	using Bundle = std::shared_ptr<engine::AssetBundle>;
	using Build = DownloadManifest::IndividualBundleInfo;
	template<class T>
	using AssetCallback =
	    std::function<void(Id bundle_name, const std::string& asset_name, std::shared_ptr<const T>)>;

	// One bundle file of the cache folder.
	struct BundleMetadata {
		static constexpr int32_t COMPLETE = -1;
		std::string BundleID;
		std::string VersionString;
		BundleVersion Version;
		int32_t CurrentChunk = COMPLETE; // a partial file holds chunks 0 to CurrentChunk
		std::string FileInfo;            // the file's path
	};

	static constexpr const char* MANAGER_OBJECT_NAME = "DownloadManager";
	static constexpr int32_t DLC_SYSTEM_VERSION = 1;
	static constexpr size_t MAX_CONCURRENT_DOWNLOADS = 3;
	static constexpr engine::Wait DOWNLOAD_QUEUE_POLL_YIELD{engine::Wait::Update, 1};
	static constexpr int32_t NUM_MANIFEST_RETRIES = 3;
	static constexpr double MANIFEST_TIMEOUT_SECONDS = 30; // for each attempt; the manifest has a few KB
	static constexpr double MANIFEST_DOWNLOAD_INTERVAL_SECONDS = 300;
	static constexpr double MANIFEST_CHECK_INTERVAL_SECONDS[] = {1, 3, 5, 10, 15, 30}; // by failed checks
	static constexpr const char* MANIFEST_SAVE_FILENAME = "manifest.json";
	static constexpr const char* URL_KEY = "url";
	static constexpr const char* VERSION_PREFIX = "-v";
	static constexpr const char* PARTIAL_PREFIX = "-part";

	static constexpr int32_t MAX_NUM_FILE_CACHE_HISTORY = 100;
	static constexpr int32_t MAX_NUM_DOWNLOAD_HISTORY = 100;
	static constexpr const char* FILE_CACHE_HISTORY_SAVE_KEY = "Hadrix::DLCFileCacheHistory";
	static constexpr const char* FILE_CACHE_HISTORY_FORMAT = "{0} version {1} on {2}";
	static constexpr const char* DOWNLOAD_HISTORY_SAVE_KEY = "Hadrix::DLCDownloadHistory";
	static constexpr const char* DOWNLOAD_HISTORY_FORMAT = "{0} - {1} - {2} - {3} - {4} - {5}";

	static constexpr const char* DOWNLOAD_MANAGER_OVERRIDE_ENABLED_KEY = "DownloadManagerOverrideEnabled";
	static constexpr const char* DOWNLOAD_MANAGER_SETTINGS_DIRECTORY_NAME = "DownloadManagerSettings";
	static constexpr const char* DOWNLOAD_MANAGER_S3_OVERRIDE_KEY = "DownloadManagerS3Override";

	static DownloadManager& Instance(); // created on first use; survives scene changes
	// The manager is ready on return, except after a crash: then it waits for the first manifest check to
	// end. Later calls do nothing.
	void initialize(bool purge_cached_bundles);
	bool IsSystemReady() const { return m_is_system_ready; }
	bool IsBusy() const; // a manifest check is running, or a download is active or queued
	bool IsDownloadingManifest() const { return m_is_downloading_manifest; } // a check is running
	HistoryBuffer& FileCacheHistory();
	HistoryBuffer& DownloadHistory();

	// ---- Addresses
	const std::string& BaseDownloadUrl(); // fixed on first use
	bool IsUsingOverrideURL() const { return m_s3_override_active; }
	static std::string Platform();
	static std::string ManifestDownloadUrl();
	// "v1/<game>/<platform>": where this app's manifests and bundles lie below the base address.
	static std::string StorePath();

	// ---- The manifest
	void download_server_manifest();     // does nothing while a check is running
	void try_download_server_manifest(); // does nothing if the last check was too recent
	// Rescans the cache, and downloads the manifest even if it is not newer.
	void force_download_server_manifest();
	static bool IsForceManifest(); // a preference; true on a fresh install
	static void set_IsForceManifest(bool is_forced);
	int32_t CurrentManifestVersion() const; // -1 if there is no manifest
	int32_t DefaultManifestVersion() const;
	static std::string DefaultManifestPath(); // in the content folder

	const std::map<std::string, Build>& AvailableBundleInfos() const { return m_available_bundle_infos; }
	std::vector<std::string> get_available_bundle_ids() const;
	bool has_new_version(Id id) const;             // also true for an offered bundle that is not cached
	int64_t get_bundle_size_in_bytes(Id id) const; // -1 if the bundle is not offered
	const engine::ValueMap* get_bundle_additional_data(Id id) const; // may be null

	// ---- Downloads
	// Succeeds at once if the offered version is cached. An older one stays usable until the new one is
	// complete, which then replaces it, also where it is loaded.
	void download_bundle(std::string id, bool wifi_only, bool auto_resume, bool auto_load,
	                     int32_t num_retries);
	float get_download_progress(Id id) const; // 0 to 1, of the offered version
	bool is_bundle_download_active(Id id) const { return m_active_download_requests.contains(id); }
	bool is_bundle_download_queued(Id id) const
	{
		return find_download(id) && !is_bundle_download_active(id);
	}
	bool is_bundle_download_active_or_queued(Id id) const { return find_download(id) != nullptr; }

	// ---- The cache
	static std::string CacheDirectory();
	static std::optional<std::string> create_or_get_cache_directory(); // nullopt if it cannot be created
	// Returns nullopt unless the file is named "<id>-v<version>" or "<id>-v<version>-part<chunk>".
	static std::optional<BundleMetadata> parse_bundle_filename(const std::string& path);
	bool is_bundle_downloaded(Id id) const { return m_cached_asset_bundles.contains(id); }
	std::vector<std::string> get_cached_bundle_ids() const;
	bool delete_bundle(std::string id);     // returns whether it was deleted; a loaded bundle is not
	bool clear_cache(bool delete_manifest); // returns true if some file could NOT be deleted

	// ---- Loading. A file that does not open is deleted, so that it can be downloaded again.
	Bundle load_bundle(std::string id); // null on failure, and while the bundle is loading asynchronously
	void load_bundle_async(std::string id);
	Bundle get_loaded_bundle(Id id) const; // null if it is not loaded
	bool is_bundle_loaded(Id id) const { return m_loaded_asset_bundles.contains(id); }
	void unload_bundle(std::string id, bool unload_all_loaded_objects);

	// These give null if the bundle is not loaded or has no T of that name.
	template<class T>
	static std::shared_ptr<const T> load_asset(const Bundle& bundle, const std::string& asset_name)
	{
		return bundle ? bundle->load_asset<T>(asset_name) : nullptr;
	}
	template<class T> std::shared_ptr<const T> load_asset(Id id, const std::string& asset_name) const
	{
		return load_asset<T>(get_loaded_bundle(id), asset_name);
	}
	// The callback runs in a later frame. Without a bundle it receives an empty bundle name.
	template<class T> void load_asset_async(Bundle bundle, std::string asset_name, AssetCallback<T> callback)
	{
		start_routine(load_asset_routine<T>(std::move(bundle), std::move(asset_name), std::move(callback)));
	}
	template<class T> void load_asset_async(Id id, std::string asset_name, AssetCallback<T> callback)
	{
		load_asset_async<T>(get_loaded_bundle(id), std::move(asset_name), std::move(callback));
	}

	static inline engine::Event<> on_system_ready_event;
	static inline engine::Event<> on_system_init_failed_event;
	static inline engine::Event<> on_new_manifest_downloaded_event;
	static inline engine::Event<Id> on_bundle_download_start_event;
	static inline engine::Event<Id> on_bundle_download_succeeded_event;
	static inline engine::Event<Id, ErrorStatus> on_bundle_download_failed_event;
	static inline engine::Event<Id, const Bundle&> on_bundle_load_succeeded_event; // asynchronous loads only
	static inline engine::Event<Id> on_bundle_load_failed_event;                   // asynchronous loads only
	static inline engine::Event<Id> on_bundle_unloaded_event;
	static inline engine::Event<Id> on_bundle_deleted_event;
	static inline engine::Event<> on_cache_cleared_event;

private:
	using Download = std::shared_ptr<ChunkedDownloadRequest>;
	using Records = std::map<std::string, BundleMetadata>; // by bundle id

	// download_manager.cpp
	engine::Routine download_queue_poll_routine();
	void on_application_resume_listener(bool is_new_session);
	void on_connected_listener(bool is_connected);
	StatusReport::Status on_request_status_listener();
	static std::string load_qatoolkit_override();
	void add_file_cache_history(const std::string& name, const std::string& version);
	static void track(const char* event_name, engine::ValueMap data);

	// download_manager_manifest.cpp
	void load_cached_manifest();
	void determine_available_bundles_for_download();
	const Build* find_offer(Id id) const;
	void on_get_manifest_url_finished_listener(QVServerRelay& relay);
	void handle_get_manifest_url_failed(const DownloadManagerApiRelay* reply);
	std::string rewrite_manifest_url(const std::string& url);
	static std::optional<int32_t> parse_manifest_number(const std::string& url);
	void on_manifest_download_succeeded_listener(DownloadRequest& request);
	void on_manifest_download_failed_listener(DownloadRequest& request);
	void handle_get_manifest_file_failed();
	void handle_get_manifest_finished(bool is_new_manifest);

	// download_manager_queue.cpp
	Download find_download(Id id) const;
	int32_t find_first_missing_chunk(Id id, const Build& build);
	void refresh_download_queue();
	Download deactivate(ChunkedDownloadRequest& request);
	void on_chunk_succeeded_listener(ChunkedDownloadRequest& request);
	void on_chunk_failed_listener(ChunkedDownloadRequest& request, const std::string& error_message);
	bool write_chunk(ChunkedDownloadRequest& request);
	void finish_download(ChunkedDownloadRequest& request);
	bool adopt_file(const BundleMetadata& file);
	void refuse_download(Id id, const std::string& version, ErrorStatus status);
	void fail_download(ChunkedDownloadRequest& request, ErrorStatus status);
	void handle_disk_write_error(ChunkedDownloadRequest& request, const std::string& message,
	                             const std::string& path);
	static void invoke_bundle_download_failed_event(Id id, ErrorStatus status,
	                                                const ChunkedDownloadRequest* request);
	void add_download_history(Id id, const std::string& version, const char* stage, std::string_view info,
	                          const std::vector<std::string>& hashes);
	void add_download_history(const ChunkedDownloadRequest& request, const char* stage,
	                          std::string_view info = {});

	// download_manager_cache.cpp
	static std::string ManifestPath();
	static std::string get_bundle_path(Id id, const std::string& version);
	static size_t
	find_version_prefix(std::string text); // the last "-v" in either case; npos if there is none
	void determine_and_prune_files_on_disk();
	bool process_file_against_all_cached_files(const BundleMetadata& file);
	void process_cached_complete_files_against_cached_partial_files();
	void prune_fully_cached_bundles_using_manifest_info();
	void prune_partially_cached_bundles_using_manifest_info();
	void prune_bundles_using_manifest_info();
	static bool delete_file(const std::string& path); // reports a failure to the analytics and returns false
	static void discard(Records& records, Id id);     // deletes the bundle's file and drops its record
	// Returns whether a partial file is exactly as long as the chunks that its name claims.
	static bool has_expected_length(const BundleMetadata& file, const Build& build);

	// download_manager_loading.cpp
	uint32_t get_checksum(const BundleMetadata& file) const;
	Bundle open_file(const BundleMetadata& file) const;
	engine::Routine load_bundle_routine(std::string id);
	template<class T>
	engine::Routine load_asset_routine(Bundle bundle, std::string asset_name, AssetCallback<T> callback)
	{
		co_await engine::next_frame;
		if (callback)
			callback(bundle ? bundle->name() : std::string(), asset_name, load_asset<T>(bundle, asset_name));
	}

	bool m_is_system_ready = false;
	std::string m_cached_base_download_url;
	bool m_s3_override_active = false;
	std::optional<HistoryBuffer> m_file_cache_history;
	std::optional<HistoryBuffer> m_action_history;

	std::optional<DownloadManifest> m_default_manifest;
	std::optional<DownloadManifest> m_download_manifest;
	std::map<std::string, Build> m_available_bundle_infos;
	bool m_is_downloading_manifest = false;
	bool m_ever_received_manifest_url = false;
	bool m_server_manifest_validation_occurred = false; // a downloaded manifest was adopted in this run
	engine::Date m_last_manifest_check_time;
	engine::Date m_last_manifest_download_time; // when the last usable address was received
	size_t m_last_manifest_check_delay_index = 0;

	std::map<std::string, Download> m_active_download_requests;
	std::vector<Download> m_download_request_queue; // oldest first

	Records m_cached_asset_bundles;
	Records m_partially_cached_asset_bundles;
	bool m_need_to_recheck_files_on_disk = false; // a loaded bundle is outdated: rescan at the next unload

	std::set<std::string> m_active_load_bundle_requests;
	std::map<std::string, Bundle> m_loaded_asset_bundles;

	static inline engine::Ref<DownloadManager> s_instance;
	static inline bool s_has_init_been_called = false;
};

} // namespace hadrix
