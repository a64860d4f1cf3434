/*
 * Runs a download as a coroutine that polls an HTTP transfer once per frame. send() starts an
 * attempt, connect_routine() waits for it, and process_reply() checks the body before it reports
 * success. Failures pass through on_failure(), which calls send() again until the retries are used
 * up and only then fires the failed event. m_is_ongoing keeps attempts from overlapping and must
 * be cleared before the next send().
 */
#include "framework/net/downloads/download_request.h"

#include "engine/system/cryptography.h"
#include "engine/system/http.h"
#include "framework/runtime/lifecycle/coroutine_manager.h"

#include <algorithm>
#include <iterator>
#include <utility>

namespace hadrix {

static constexpr const char* ROUTINE_NAME = "connect_routine";
static constexpr const char* CANCELED = "Canceled";

DownloadRequest::DownloadRequest(std::string uri, int32_t num_retries, std::string md5,
                                 double timeout_seconds)
    : Uri(std::move(uri)), MD5(std::move(md5)), m_num_retries(num_retries), m_timeout_seconds(timeout_seconds)
{}

DownloadRequest::DownloadRequest(std::string uri, std::string md5)
    : DownloadRequest(std::move(uri), 0, std::move(md5))
{}

// Defined here because the header only declares HttpTransfer, and unique_ptr needs the complete
// type to destroy it.
DownloadRequest::~DownloadRequest() = default;

void DownloadRequest::set_Progress(float progress)
{
	m_progress = progress;
	on_progress_update_event(progress);
}

void DownloadRequest::send()
{
	if (std::exchange(m_is_ongoing, true)) return;
	CoroutineManager::Instance().start_coroutine(this, ROUTINE_NAME, connect_routine(shared_from_this()));
}

// One attempt.
engine::Routine DownloadRequest::connect_routine(std::shared_ptr<DownloadRequest> /*keep_alive*/)
{
	if (m_retry_count > 0) {
		if (m_cancel_requested) co_return on_failure(CANCELED, /*is_cancel=*/true);
		co_await engine::after(
		    WAIT_RETRY_INTERVALS[std::min<size_t>(m_retry_count, std::size(WAIT_RETRY_INTERVALS)) - 1]);
	}
	m_request = std::make_unique<engine::HttpTransfer>(
	    engine::HttpRequest{.url = Uri, .timeout_seconds = m_timeout_seconds});
	Status = RequestStatus::Ongoing;
	while (!m_request->is_done()) {
		if (m_cancel_requested) co_return on_failure(CANCELED, /*is_cancel=*/true);
		set_Progress(m_request->progress());
		co_await engine::end_of_frame;
	}
	set_Progress(1);
	process_reply();
}

void DownloadRequest::process_reply()
{
	const auto fail = [this](const std::string& message) { on_failure(message, /*is_cancel=*/false); };
	// Moved out first, because both outcomes destroy m_request.
	engine::HttpReply reply = std::move(m_request->reply());
	ResponseCode = reply.status;
	if (!reply.error.empty()) return fail(reply.error);
	Data = std::move(reply.body);
	if (Data->empty()) return fail("Received null or empty data");
	// With a checksum, an error page fails that.
	if (MD5.empty() && reply.status >= 400) return fail("HTTP status " + std::to_string(reply.status));
	if (const std::string digest = MD5.empty() ? "" : engine::md5(*Data); engine::from_hex(MD5) != digest) {
		// Fires for each attempt with a wrong checksum, so possibly several times before the
		// request finally fails.
		on_hash_failed_event(*this, engine::to_hex(digest));
		return fail("Failed hash check");
	}
	m_is_ongoing = false;
	Status = RequestStatus::Succeeded;
	m_request.reset();
	invoke_on_succeeded_event();
}

void DownloadRequest::on_failure(const std::string& message, bool is_cancel)
{
	m_is_ongoing = false;
	m_request.reset();
	// With m_num_retries at 0, the first failure passes as 0 <= 0 and the second stops as 1 > 0,
	// which makes two attempts. A cancellation is not retried.
	if (!is_cancel && m_retry_count <= m_num_retries) {
		++m_retry_count;
		CoroutineManager::Instance().stop_coroutine(this, ROUTINE_NAME);
		return send();
	}
	ErrorMessage = message;
	Status = is_cancel ? RequestStatus::Canceled : RequestStatus::Failed;
	invoke_on_failed_event();
}

} // namespace hadrix
