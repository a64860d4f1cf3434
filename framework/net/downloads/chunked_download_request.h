// The download of one bundle, chunk by chunk.
#pragma once

#include "framework/net/downloads/download_manager.h"

#include <memory>
#include <string>
#include <vector>

namespace hadrix {

// Fetches the current chunk and reports the outcome; the manager writes the bytes and moves on to the next
// chunk. Create it with std::make_shared: it keeps itself alive while it raises an event.
class DownloadManager::ChunkedDownloadRequest : public engine::Living,
                                                public std::enable_shared_from_this<ChunkedDownloadRequest> {
public:
	ChunkedDownloadRequest(std::string bundle_id, const Build& build);

	void download_current_chunk(); // does nothing while a chunk is being fetched
	std::string ToString() const;

	std::string BundleID;
	std::string VersionString;
	BundleVersion Version;
	std::vector<std::string> ChunkHashes; // MD5 texts; a chunk without one is not checked
	int32_t TotalChunks = 0;
	int64_t TotalSizeInBytes = 0;

	int32_t NumRetriesPerChunk = 0;
	bool WifiOnly = false;
	bool AutoResume = false;
	bool AutoLoad = false;

	int32_t CurrentChunk = 0;
	int32_t NumHashFailuresOnCurrentChunk = 0;
	float TotalProgress = 0;                  // 0 to 1
	std::shared_ptr<DownloadRequest> Request; // the latest transfer, which holds the chunk's bytes

	engine::Event<ChunkedDownloadRequest&> on_chunk_succeeded_event;
	engine::Event<ChunkedDownloadRequest&, const std::string& /*error message*/> on_chunk_failed_event;
	engine::Event<ChunkedDownloadRequest&> on_chunk_hash_failed_event; // the transfer retries by itself

private:
	void on_progress_update_listener(float progress);
	void on_succeeded_listener(DownloadRequest& request);
	void on_hash_failed_listener(DownloadRequest& request, const std::string& computed_hash);
	void on_failed_listener(DownloadRequest& request);
	void end_transfer();

	bool m_in_progress = false;
};

} // namespace hadrix
