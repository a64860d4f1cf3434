/*
 * Fetches one chunk of a bundle at a time through a DownloadRequest and passes its outcome on as
 * events. download_current_chunk() attaches the listeners and sends; success or failure detaches
 * them through end_transfer() before the event is raised. CurrentChunk is only read here, so
 * whoever handles the success event has to advance it before asking for the next chunk.
 */
#include "framework/net/downloads/chunked_download_request.h"

#include "engine/values/format.h"
#include "framework/net/downloads/download_request.h"
#include "framework/runtime/text/json_utility.h"
#include "framework/services/metrics/metrics_keys.h"

#include <utility>

namespace hadrix {

using Chunked = DownloadManager::ChunkedDownloadRequest;

Chunked::ChunkedDownloadRequest(std::string bundle_id, const Build& build)
    : BundleID(std::move(bundle_id)),
      VersionString(build.VersionString),
      Version(build.Version),
      TotalChunks(int32_t(build.chunk_info.size())),
      TotalSizeInBytes(build.size_in_bytes)
{
	for (const DownloadManifest::ChunkInfo& chunk : build.chunk_info) ChunkHashes.push_back(chunk.md5);
}

std::string Chunked::ToString() const
{
	return engine::format(
	    "BundleID: {0}, Version: {1}, CurrentChunk: {2}, TotalChunks: {3}, TotalSizeInBytes: {4}", BundleID,
	    VersionString, CurrentChunk, TotalChunks, TotalSizeInBytes);
}

void Chunked::download_current_chunk()
{
	if (std::exchange(m_in_progress, true)) return;
	const std::string hash =
	    size_t(CurrentChunk) < ChunkHashes.size() ? ChunkHashes[size_t(CurrentChunk)] : "";
	// Chunk 0 of version 1.2 of a bundle "maps" lies at "<base>/<store
	// path>/bundles/maps/maps-v1.2-part0".
	const std::string url =
	    engine::format("{0}/{1}/bundles/{2}/{2}-v{3}-part{4}", Instance().BaseDownloadUrl(), StorePath(),
	                   BundleID, VersionString, CurrentChunk);
	Request = std::make_shared<DownloadRequest>(url, NumRetriesPerChunk, hash);
	Request->on_progress_update_event.add<&Chunked::on_progress_update_listener>(this);
	Request->on_succeeded_event.add<&Chunked::on_succeeded_listener>(this);
	Request->on_hash_failed_event.add<&Chunked::on_hash_failed_listener>(this);
	Request->on_failed_event.add<&Chunked::on_failed_listener>(this);
	Request->send();
}

void Chunked::end_transfer()
{
	// Request itself is kept, because the handlers of the coming event still need its bytes.
	Request->on_progress_update_event.remove<&Chunked::on_progress_update_listener>(this);
	Request->on_succeeded_event.remove<&Chunked::on_succeeded_listener>(this);
	Request->on_hash_failed_event.remove<&Chunked::on_hash_failed_listener>(this);
	Request->on_failed_event.remove<&Chunked::on_failed_listener>(this);
	m_in_progress = false;
}

void Chunked::on_progress_update_listener(float progress)
{
	// Chunks count equally, whatever their size: halfway through chunk 2 of 4 gives (2 + 0.5) / 4
	// = 0.625.
	TotalProgress = (float(CurrentChunk) + progress) / float(TotalChunks);
}

void Chunked::on_succeeded_listener(DownloadRequest&)
{
	const auto self = shared_from_this();
	// This comes before the event, so that a listener can start the next chunk from inside it;
	// otherwise m_in_progress would turn that call away.
	end_transfer();
	NumHashFailuresOnCurrentChunk = 0;
	on_chunk_succeeded_event(*this);
}

void Chunked::on_hash_failed_listener(DownloadRequest& request, const std::string& computed_hash)
{
	const auto self = shared_from_this();
	// The transfer goes on by itself, so the listeners stay attached and m_in_progress stays set.
	// The count returns to 0 when the chunk succeeds.
	++NumHashFailuresOnCurrentChunk;
	const engine::ValueMap details{
	    {"BundleID", BundleID}, {"Version", VersionString},    {"CurrentChunk", std::to_string(CurrentChunk)},
	    {"Uri", request.Uri},   {"ExpectedHash", request.MD5}, {"ComputedHash", computed_hash}};
	track(MetricsKeysDLC::EVENT_CHUNK_HASH_FAIL,
	      {{MetricsKeysDLC::PARAM_ADDITIONAL_DATA, JSONUtility::encode_json(details).value_or("")}});
	on_chunk_hash_failed_event(*this);
}

void Chunked::on_failed_listener(DownloadRequest& request)
{
	const auto self = shared_from_this();
	end_transfer();
	on_chunk_failed_event(*this, request.ErrorMessage);
}

} // namespace hadrix
