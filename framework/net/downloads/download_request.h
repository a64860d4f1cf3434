// Fetches one address into memory, with an optional checksum and retries.
#pragma once

#include "engine/core/event.h"
#include "engine/core/routine.h"

#include <cstdint>
#include <memory>
#include <optional>
#include <string>

namespace engine {
class HttpTransfer;
}

namespace hadrix {

// A plain GET, without the signing of server calls. It ends with either the succeeded or the failed event,
// and is not reused. Create it with std::make_shared: it keeps itself alive while it runs.
class DownloadRequest : public std::enable_shared_from_this<DownloadRequest> {
public:
	enum class RequestStatus : int32_t { NotStarted = -1, Ongoing, Succeeded, Failed, Canceled };
	static constexpr double WAIT_RETRY_INTERVALS[] = {4, 8, 12, 16}; // seconds; the last one repeats

	// The request makes up to num_retries + 2 attempts. An empty md5 skips the checksum. The time limit
	// applies to each attempt; with 0, an attempt may last as long as data keeps arriving.
	DownloadRequest(std::string uri, int32_t num_retries, std::string md5, double timeout_seconds = 0);
	DownloadRequest(std::string uri, std::string md5);
	virtual ~DownloadRequest();

	virtual void send(); // does nothing while an attempt is running
	void cancel() { m_cancel_requested = true; }
	float Progress() const { return m_progress; } // of the current attempt, from 0 to 1
	const std::optional<std::string>& Text() const { return Data; }

	std::string Uri;
	std::string MD5;                 // hexadecimal, in either case
	std::optional<std::string> Data; // the latest body received
	int64_t ResponseCode = 0;        // the HTTP status of the latest attempt
	std::string ErrorMessage;        // set when the request has failed for good
	RequestStatus Status = RequestStatus::NotStarted;

	engine::Event<DownloadRequest&> on_succeeded_event;
	engine::Event<DownloadRequest&> on_failed_event;
	engine::Event<DownloadRequest&, const std::string& /*computed MD5*/> on_hash_failed_event;
	engine::Event<float> on_progress_update_event;

protected:
	virtual engine::Routine connect_routine(std::shared_ptr<DownloadRequest> keep_alive);
	virtual void on_failure(const std::string& message, bool is_cancel);
	virtual void invoke_on_succeeded_event() { on_succeeded_event(*this); }
	virtual void invoke_on_failed_event() { on_failed_event(*this); }

private:
	void set_Progress(float progress);
	void process_reply();

	std::unique_ptr<engine::HttpTransfer> m_request;
	float m_progress = 0;
	bool m_is_ongoing = false;
	bool m_cancel_requested = false;
	int32_t m_num_retries = 0;
	double m_timeout_seconds = 0;
	int32_t m_retry_count = 0;
};

} // namespace hadrix
