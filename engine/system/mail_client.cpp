/*
 * Both ways of delivery share run_job(): it rejects a mail with a fault, then starts a thread that
 * waits for the disk queue, composes the message and runs the delivery step, which is either the
 * SMTP transfer or the file write. Errors travel as text, with an empty text for success, and
 * reach the caller through the main thread's queue. Two atomics are shared between the threads: a
 * count of running jobs and a flag that makes transfers stop when the program exits.
 */
#include "engine/system/mail_client.h"

#include "engine/core/main_thread.h"
#include "engine/system/disk_queue.h"
#include "engine/system/files.h"

#include <algorithm>
#include <atomic>
#include <cerrno>
#include <chrono>
#include <curl/curl.h>
#include <exception>
#include <memory>
#include <string_view>
#include <system_error>
#include <thread>
#include <utility>

namespace engine {

namespace {

constexpr int IMPLICIT_TLS_PORT = 465;

std::atomic<int> s_running_jobs = 0;
std::atomic<bool> s_is_closing = false;

// Initialises libcurl. At exit, it stops the jobs before the TLS library frees the state that they use.
struct Library {
	// The destructor is registered after this constructor ends, so at exit it runs before handlers
	// that curl_global_init() registers here.
	Library() { curl_global_init(CURL_GLOBAL_DEFAULT); }
	~Library()
	{
		using namespace std::chrono_literals;
		s_is_closing = true;
		for (auto waited = 0ms; s_running_jobs > 0 && waited < 3s; waited += 10ms)
			std::this_thread::sleep_for(10ms);
	}
};

// Composes the mail on a new thread and passes it to `deliver`, which returns an error text. `done` travels
// back to the main thread, so that its captures are destroyed there.
template<class Deliver> void run_job(Mail mail, MailClient::Done done, Deliver deliver)
{
	const auto finish = [](MailClient::Done callback, std::string error) {
		call_on_main_thread([callback = std::move(callback), error = std::move(error)] { callback(error); });
	};
	if (std::string fault = mail.fault(); !fault.empty()) return finish(std::move(done), std::move(fault));

	static const Library library;
	// Counted before the thread exists, so that ~Library() cannot miss a job that is just
	// starting; the catch below takes it back if no thread starts.
	++s_running_jobs;
	try {
		// `done` is copied, not moved: if the thread cannot start, the catch below still needs it.
		std::thread worker([mail = std::move(mail), done, deliver = std::move(deliver), finish]() mutable {
			std::string error;
			try {
				DiskQueue::finish(); // Attached files may still be on their way to the disk.
				error = deliver(mail, mail.compose());
			} catch (const std::exception& failure) {
				error = failure.what();
			}
			finish(std::move(done), std::move(error));
			// Comes last, because ~Library() lets the program go on exiting once the count is 0.
			--s_running_jobs;
		});
		is_lockstep() ? worker.join() : worker.detach();
	} catch (const std::system_error& failure) {
		--s_running_jobs;
		finish(std::move(done), failure.what());
	}
}

size_t read_message(char* buffer, size_t size, size_t count, void* unsent)
{
	std::string_view& rest = *static_cast<std::string_view*>(unsent);
	// copy() takes no more than is left. With 10 bytes and a buffer of 4 the calls return 4, 4, 2
	// and then 0, which tells libcurl that the message is complete.
	const size_t copied = rest.copy(buffer, size * count);
	rest.remove_prefix(copied);
	return copied;
}

// A result other than 0 makes libcurl abort the transfer. It calls this only because
// CURLOPT_NOPROGRESS is set to 0.
int should_abort(void*, curl_off_t, curl_off_t, curl_off_t, curl_off_t) { return s_is_closing; }

// True for a host name or an IPv4 address. Other characters could change the meaning of the URL.
bool is_host(std::string_view text)
{
	return !text.empty() && std::ranges::all_of(text, [](char c) {
		return (c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z') || (c >= '0' && c <= '9') || c == '-' ||
		       c == '.';
	});
}

std::string send_and_wait(const MailServer& server, std::string certificate, const Mail& mail,
                          std::string_view message)
{
	if (!is_host(server.host) || server.port < 1 || server.port > 65535)
		return "The mail server's host or port is not valid";
	// The path is the name with which the client greets. Without it, libcurl gives away the computer's name.
	const std::string url = (server.port == IMPLICIT_TLS_PORT ? "smtps://" : "smtp://") + server.host + ":" +
	                        std::to_string(server.port) + "/localhost";

	// libcurl keeps pointers to this list and to `details` without copying them, so both are
	// declared before the handle and destroyed after it.
	std::unique_ptr<curl_slist, decltype(&curl_slist_free_all)> recipients(nullptr, &curl_slist_free_all);
	for (const std::string& address : mail.recipients) {
		curl_slist* const longer = curl_slist_append(recipients.get(), address.c_str());
		if (!longer) return curl_easy_strerror(CURLE_OUT_OF_MEMORY);
		if (!recipients) recipients.reset(longer);
	}

	char details[CURL_ERROR_SIZE] = "";
	const std::unique_ptr<CURL, decltype(&curl_easy_cleanup)> curl(curl_easy_init(), &curl_easy_cleanup);
	CURLcode result = curl ? CURLE_OK : CURLE_FAILED_INIT;
	// The first setting that fails stops the later ones and the transfer, so no mail goes out with
	// a TLS option missing.
	const auto set = [&](CURLoption option, auto value) {
		if (result == CURLE_OK) result = curl_easy_setopt(curl.get(), option, value);
	};
	set(CURLOPT_ERRORBUFFER, details);
	set(CURLOPT_URL, url.c_str());
	set(CURLOPT_PROXY, "");
	set(CURLOPT_NOSIGNAL, 1L);
	set(CURLOPT_USE_SSL, long(CURLUSESSL_ALL));
	set(CURLOPT_SSLVERSION, long(CURL_SSLVERSION_TLSv1_2));
	set(CURLOPT_SSL_VERIFYPEER, 1L);
	set(CURLOPT_SSL_VERIFYHOST, 2L);
	curl_blob trusted = {certificate.data(), certificate.size(), CURL_BLOB_COPY};
	if (!certificate.empty()) set(CURLOPT_CAINFO_BLOB, &trusted);
	if (!server.user_name.empty()) {
		set(CURLOPT_USERNAME, server.user_name.c_str());
		set(CURLOPT_PASSWORD, server.password.c_str());
	}
	set(CURLOPT_CONNECTTIMEOUT, long(server.timeout_seconds));
	set(CURLOPT_SERVER_RESPONSE_TIMEOUT, long(server.timeout_seconds));
	set(CURLOPT_LOW_SPEED_TIME, long(server.timeout_seconds));
	set(CURLOPT_LOW_SPEED_LIMIT, 1L);
	set(CURLOPT_NOPROGRESS, 0L);
	set(CURLOPT_XFERINFOFUNCTION, &should_abort);
	set(CURLOPT_MAIL_FROM, mail.sender.c_str());
	set(CURLOPT_MAIL_RCPT, recipients.get());
	set(CURLOPT_UPLOAD, 1L);
	set(CURLOPT_READFUNCTION, &read_message);
	set(CURLOPT_READDATA, &message);

	if (result == CURLE_OK) result = curl_easy_perform(curl.get());
	if (result == CURLE_OK) return {};
	return details[0] ? details : curl_easy_strerror(result);
}

} // namespace

void MailClient::send(MailServer server, Mail mail, Done done)
{
	// The certificate is copied here, on the caller's thread, so the worker does not read the
	// static member.
	run_job(std::move(mail), std::move(done),
	        [server = std::move(server), certificate = TrustedCertificate](const Mail& envelope,
	                                                                       const std::string& message) {
		        return send_and_wait(server, certificate, envelope, message);
	        });
}

void MailClient::save(std::string path, Mail mail, Done done)
{
	run_job(std::move(mail), std::move(done),
	        [path = std::move(path)](const Mail&, const std::string& message) -> std::string {
		        if (replace_file(path, message)) return {};
		        // Saved first, because building the text below may change errno.
		        const int cause = errno;
		        return path + " could not be written: " + std::generic_category().message(cause);
	        });
}

} // namespace engine
