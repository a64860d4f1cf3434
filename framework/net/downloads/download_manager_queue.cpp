// The download queue, and writing the chunks that arrive.
#include "engine/system/files.h"
#include "engine/values/format.h"
#include "framework/net/downloads/chunked_download_request.h"
#include "framework/net/downloads/download_manager.h"
#include "framework/net/downloads/download_request.h"
#include "framework/runtime/device/device_utilities.h"
#include "framework/runtime/numbers/qv_date_time.h"
#include "framework/runtime/text/json_utility.h"
#include "framework/runtime/text/string_extensions.h"
#include "framework/services/metrics/metrics_keys.h"

#include <algorithm>
#include <cerrno>
#include <cstdio>
#include <cstring>

namespace hadrix {

using engine::ValueMap;
using Keys = MetricsKeysDLC;

// Whatever the platform reports as NonMobile counts as Wi-Fi. For downloads limited to Wi-Fi, the
// start and each further chunk depend on this answer.
static bool is_on_wifi()
{
	return DeviceUtilities::get_current_network_type() == DeviceUtilities::NetworkType::NonMobile;
}

// The members that every analytics event about a download has.
static ValueMap metric_data(const DownloadManager::ChunkedDownloadRequest& request)
{
	return {{Keys::PARAM_NAME, request.BundleID},
	        {Keys::PARAM_TYPE, request.VersionString},
	        {Keys::PARAM_WIFI_ONLY, engine::Value(request.WifiOnly).text()},
	        {Keys::PARAM_AUTO_RESUME, engine::Value(request.AutoResume).text()}};
}

// ---- Asking for a download

DownloadManager::Download DownloadManager::find_download(Id id) const
{
	// An active request has left the queue, so both places are searched. download_bundle() takes a
	// null result as leave to queue a new request without creating a duplicate.
	if (is_bundle_download_active(id)) return m_active_download_requests.at(id);
	const auto at = std::ranges::find(m_download_request_queue, id, &ChunkedDownloadRequest::BundleID);
	return at == m_download_request_queue.end() ? nullptr : *at;
}

// Ends in a refusal, an immediate success for a bundle that is already current, new settings for
// an existing request, or a new request in the queue. The success and failure events can therefore
// fire before this method returns.
void DownloadManager::download_bundle(std::string id, bool wifi_only, bool auto_resume, bool auto_load,
                                      int32_t num_retries)
{
	if (!IsSystemReady()) return refuse_download(id, "", ErrorStatus::SystemNotReady);
	// A downloaded bundle with a newer version on offer falls through and is fetched again. Its
	// older file stays in place until adopt_file() replaces it.
	if (is_bundle_downloaded(id) && !has_new_version(id)) {
		on_bundle_download_succeeded_event(id);
		if (auto_load) load_bundle_async(id);
		return;
	}
	// A second call for the same id changes only these two flags; its auto_load and num_retries
	// are ignored. The listeners read the flags after each chunk, so the change also affects a
	// running download.
	if (const Download running = find_download(id)) {
		running->WifiOnly = wifi_only;
		running->AutoResume = auto_resume;
		return;
	}
	const Build* const build = find_offer(id);
	if (!build) return refuse_download(id, "", ErrorStatus::UnavailableBundleId);
	// The comparison uses the size of the whole bundle, even if some of its chunks are already on
	// disk.
	if (DeviceUtilities::get_available_space(CacheDirectory()) < build->size_in_bytes)
		return refuse_download(id, std::string(build->VersionString), ErrorStatus::NotEnoughDiskSpace);

	const auto request = std::make_shared<ChunkedDownloadRequest>(id, *build);
	// Must be set before the request is queued, because refresh_download_queue() may start the
	// current chunk at once.
	request->CurrentChunk = find_first_missing_chunk(id, *build);
	request->NumRetriesPerChunk = num_retries;
	request->WifiOnly = wifi_only;
	request->AutoResume = auto_resume;
	request->AutoLoad = auto_load;
	m_download_request_queue.push_back(request);
	refresh_download_queue();
	track(Keys::EVENT_DOWNLOAD_REQUEST, metric_data(*request));
}

// Deletes a partial file that cannot be continued.
int32_t DownloadManager::find_first_missing_chunk(Id id, const Build& build)
{
	const auto at = m_partially_cached_asset_bundles.find(id);
	if (at == m_partially_cached_asset_bundles.end()) return 0;
	const BundleMetadata& file = at->second;
	// CurrentChunk is the last chunk in the file. With 5 chunks and a file that ends with chunk 2,
	// 2 < 4 holds and the download continues at chunk 3. A file that already ends with chunk 4 is
	// fetched anew, since no chunk is left whose arrival would lead to finish_download().
	// std::ssize is signed, so an empty chunk list gives -1 and not a huge number.
	if (file.VersionString == build.VersionString && file.CurrentChunk < std::ssize(build.chunk_info) - 1 &&
	    has_expected_length(file, build))
		return file.CurrentChunk + 1;
	discard(m_partially_cached_asset_bundles, id);
	return 0;
}

float DownloadManager::get_download_progress(Id id) const
{
	if (is_bundle_downloaded(id) && !has_new_version(id)) return 1;
	if (const Download request = find_download(id)) return request->TotalProgress;
	const auto partial = m_partially_cached_asset_bundles.find(id);
	const Build* const build = find_offer(id);
	if (partial == m_partially_cached_asset_bundles.end() || !build) return 0;
	// Chunks count equally, whatever their size. If the last chunk on disk has index 2 and there
	// are 5, the result is (2 + 1) / 5 = 0.6.
	return (float(partial->second.CurrentChunk) + 1) / float(build->chunk_info.size());
}

// ---- The queue

// Starts at most one download.
void DownloadManager::refresh_download_queue()
{
	if (m_download_request_queue.empty() || m_active_download_requests.size() >= MAX_CONCURRENT_DOWNLOADS)
		return;
	const bool has_wifi = is_on_wifi();
	// Requests limited to Wi-Fi are passed over while there is none. They keep their place, and a
	// later request can overtake them.
	const auto at = std::ranges::find_if(m_download_request_queue,
	                                     [&](const Download& each) { return !each->WifiOnly || has_wifi; });
	if (at == m_download_request_queue.end()) return;
	// This copy keeps the request alive when erase() drops the queue's own reference; `at` is
	// invalid after that.
	const Download request = *at;
	m_download_request_queue.erase(at);
	m_active_download_requests[request->BundleID] = request;
	// The listeners are attached before the chunk starts, so that its result cannot be missed.
	// deactivate() has to remove the same two, because a requeued request passes through here
	// again.
	request->on_chunk_succeeded_event.add<&DownloadManager::on_chunk_succeeded_listener>(this);
	request->on_chunk_failed_event.add<&DownloadManager::on_chunk_failed_listener>(this);
	request->download_current_chunk();
	on_bundle_download_start_event(request->BundleID);
	add_download_history(*request, "Start");
}

// Takes a request out of the active set, and returns it so that it can be queued again.
DownloadManager::Download DownloadManager::deactivate(ChunkedDownloadRequest& request)
{
	request.on_chunk_succeeded_event.remove<&DownloadManager::on_chunk_succeeded_listener>(this);
	request.on_chunk_failed_event.remove<&DownloadManager::on_chunk_failed_listener>(this);
	m_active_download_requests.erase(request.BundleID);
	return request.shared_from_this();
}

// Drives a download from chunk to chunk. After a successful write it finishes the download, starts
// the next chunk or, if the required Wi-Fi is gone, requeues or fails the request.
void DownloadManager::on_chunk_succeeded_listener(ChunkedDownloadRequest& request)
{
	// On false, write_chunk() has already deactivated the request and reported the failure.
	if (!write_chunk(request)) return;
	if (request.CurrentChunk >= request.TotalChunks - 1) return finish_download(request);
	// Advances before the network test, so that a requeued request continues with the next chunk
	// instead of appending the same one twice.
	++request.CurrentChunk;
	if (!request.WifiOnly || is_on_wifi())
		request.download_current_chunk();
	else if (request.AutoResume)
		m_download_request_queue.push_back(deactivate(request));
	else
		fail_download(request, ErrorStatus::WifiUnavailable);
}

// With auto-resume only checksum failures end a download: a lost connection may come back.
void DownloadManager::on_chunk_failed_listener(ChunkedDownloadRequest& request,
                                               const std::string& error_message)
{
	// With NumRetriesPerChunk at 2, the download ends once the count of checksum failures reaches
	// 3.
	if (!request.AutoResume || request.NumHashFailuresOnCurrentChunk > request.NumRetriesPerChunk)
		return fail_download(request, ErrorStatus::DownloadError);
	// The request goes to the end of the queue, behind those already waiting, and is not restarted
	// here.
	m_download_request_queue.push_back(deactivate(request));
	add_download_history(request, "Failed - Requeuing", error_message);
}

// ---- Writing. Nothing waits for the disk: a file that a power cut damaged fails its length or checksum
// test.

static std::string describe_errno()
{
	// handle_disk_write_error() searches for "disk full" in this text to choose the error status,
	// so the two must stay in step. Call this directly after the failed operation, before another
	// call can change errno.
	return errno == ENOSPC || errno == EDQUOT ? "Disk full" : std::strerror(errno);
}

// Appends the chunk to the partial file and renames that after the chunk. Returns false after failing the
// download.
bool DownloadManager::write_chunk(ChunkedDownloadRequest& request)
{
	const auto fail = [&](const std::string& message, const std::string& path) {
		handle_disk_write_error(request, message, path);
		return false;
	};
	const int32_t chunk = request.CurrentChunk;
	const std::string stem = get_bundle_path(request.BundleID, request.VersionString) + PARTIAL_PREFIX;
	// The number at the end of the file name is the last chunk that the file holds. Chunk 3 is
	// appended to the file ending in 2, which is then renamed to end in 3. Chunk 0 starts a new
	// file under its own name.
	const std::string current = stem + std::to_string(chunk);
	const std::string target = chunk == 0 ? current : stem + std::to_string(chunk - 1);
	if (chunk == 0 && engine::file_exists(target)) delete_file(target); // left by a write that failed
	if (chunk > 0 && !engine::file_exists(target)) return fail("Previous chunk is missing!", target);
	if (!engine::append_to_file(target, *request.Request->Data)) return fail(describe_errno(), target);
	// The rename follows the append, so the number in the name does not count a chunk whose append
	// failed.
	if (chunk > 0 && std::rename(target.c_str(), current.c_str()) != 0)
		return fail(describe_errno(), current);
	// Recorded only once the file has its final name for this chunk. finish_download() takes this
	// entry, and find_first_missing_chunk() resumes from it.
	m_partially_cached_asset_bundles[request.BundleID] = {request.BundleID, request.VersionString,
	                                                      request.Version, chunk, current};
	return true;
}

void DownloadManager::finish_download(ChunkedDownloadRequest& request)
{
	const std::string& id = request.BundleID;
	// The entry must exist, because mapped() needs a node that holds one. It does, since
	// write_chunk() has just stored it.
	BundleMetadata file = m_partially_cached_asset_bundles.extract(id).mapped();
	// Comes before the success event, so that a listener no longer finds this download in
	// progress.
	deactivate(request);
	const std::string path = get_bundle_path(id, request.VersionString);
	if (std::rename(file.FileInfo.c_str(), path.c_str()) != 0)
		return handle_disk_write_error(request, describe_errno(), path);
	file.CurrentChunk = BundleMetadata::COMPLETE;
	file.FileInfo = path;
	if (engine::file_size(path) != request.TotalSizeInBytes) {
		delete_file(path);
		return fail_download(request, ErrorStatus::FilesizeMismatch);
	}
	if (!adopt_file(file)) return fail_download(request, ErrorStatus::DownloadError);
	on_bundle_download_succeeded_event(id);
	add_download_history(request, "Success");
	add_file_cache_history(id, request.VersionString);
	track(Keys::EVENT_DOWNLOAD_SUCCESS, metric_data(request));
	// If an older version was loaded, adopt_file() has already put the new one in its place, and
	// no further load is needed.
	if (request.AutoLoad && !is_bundle_loaded(id)) load_bundle_async(id);
}

// Puts a complete file in the place of the bundle's older version, also where that is loaded. Returns false,
// and keeps the older version, if the new file does not open.
bool DownloadManager::adopt_file(const BundleMetadata& file)
{
	const std::string id = file.BundleID;
	if (!is_bundle_downloaded(id)) {
		m_cached_asset_bundles[id] = file;
		return true;
	}
	// Opened before the older version is discarded, because a failure at this point must leave
	// that version in use.
	const Bundle bundle = open_file(file);
	if (!bundle) {
		delete_file(file.FileInfo);
		return false;
	}
	discard(m_cached_asset_bundles, id);
	m_cached_asset_bundles[id] = file;
	if (const Bundle older = get_loaded_bundle(id)) {
		m_loaded_asset_bundles[id] = bundle; // first, because the event's listeners may load from it
		older->unload(/*release_assets=*/true);
		on_bundle_unloaded_event(id);
	}
	return true;
}

// ---- Failures

void DownloadManager::refuse_download(Id id, const std::string& version, ErrorStatus status)
{
	invoke_bundle_download_failed_event(id, status, nullptr);
	add_download_history(id, version, "Failed", engine::name_of(status), {});
}

void DownloadManager::fail_download(ChunkedDownloadRequest& request, ErrorStatus status)
{
	// Comes before the event, so that a listener that calls download_bundle() for the same id gets
	// a new request instead of finding this one.
	deactivate(request);
	invoke_bundle_download_failed_event(request.BundleID, status, &request);
	add_download_history(request, "Failed", engine::name_of(status));
}

void DownloadManager::handle_disk_write_error(ChunkedDownloadRequest& request, const std::string& message,
                                              const std::string& path)
{
	deactivate(request);
	// A full disk is recognised by its message, in any letter case. Other messages, such as
	// "Previous chunk is missing!", become DiskWriteError.
	const bool is_full =
	    StringExtensions::contains(message, "disk full", StringComparison::OrdinalIgnoreCase);
	invoke_bundle_download_failed_event(
	    request.BundleID, is_full ? ErrorStatus::NotEnoughDiskSpace : ErrorStatus::DiskWriteError, &request);
	ValueMap data = metric_data(request);
	data[Keys::PARAM_SOURCE] = path;
	data[Keys::PARAM_VALUE] = std::to_string(DeviceUtilities::get_available_space(CacheDirectory()));
	data[Keys::PARAM_ERROR] = message;
	track(Keys::EVENT_DISK_WRITE_FAIL, data);
}

// `request` is null if the download was refused.
void DownloadManager::invoke_bundle_download_failed_event(Id id, ErrorStatus status,
                                                          const ChunkedDownloadRequest* request)
{
	on_bundle_download_failed_event(id, status);
	// The empty texts give the analytics event the same basic members when there is no request to
	// take them from.
	ValueMap data{{Keys::PARAM_NAME, id},
	              {Keys::PARAM_TYPE, ""},
	              {Keys::PARAM_WIFI_ONLY, ""},
	              {Keys::PARAM_AUTO_RESUME, ""}};
	if (request) {
		const DownloadRequest& transfer = *request->Request;
		const ValueMap details{{Keys::JSON_PARAM_SOURCE, transfer.Uri},
		                       {Keys::JSON_PARAM_ERROR_STR, transfer.ErrorMessage},
		                       {Keys::JSON_PARAM_ERROR, std::to_string(transfer.ResponseCode)}};
		data = metric_data(*request);
		data[Keys::PARAM_ADDITIONAL_DATA] = JSONUtility::encode_json(details).value_or("");
	}
	// Set last, because the assignment from metric_data() above replaces the whole map.
	data[Keys::PARAM_ERROR] = engine::name_of(status);
	track(Keys::EVENT_DOWNLOAD_FAIL, data);
}

void DownloadManager::add_download_history(Id id, const std::string& version, const char* stage,
                                           std::string_view info, const std::vector<std::string>& hashes)
{
	// The hashes "a" and "b" give "|a|b|"; an empty list gives "|".
	std::string hash_list;
	for (const std::string& hash : hashes) hash_list += "|" + hash;
	DownloadHistory().Add(engine::format(DOWNLOAD_HISTORY_FORMAT, id, version, stage,
	                                     QVDateTime::Now().text(), info, hash_list + "|"));
}

void DownloadManager::add_download_history(const ChunkedDownloadRequest& request, const char* stage,
                                           std::string_view info)
{
	add_download_history(request.BundleID, request.VersionString, stage, info, request.ChunkHashes);
}

} // namespace hadrix
