#include "engine/system/http.h"

#include "engine/core/main_thread.h"
#include "engine/system/job_queue.h"
#include "engine/system/languages.h"

#include <algorithm>
#include <atomic>
#include <chrono>
#include <curl/curl.h>
#include <openssl/crypto.h>
#include <system_error>
#include <thread>
#include <utility>

namespace engine {

using Clock = std::chrono::steady_clock;

struct HttpTransfer::State {
	HttpRequest request;
	std::atomic<bool> is_abandoned = false;
	std::atomic<float> progress = 0;

	// Main thread only:
	bool is_done = false;
	HttpReply reply;
	std::optional<Clock::time_point> deadline; // for a local host; libcurl keeps its own

	void end_with(HttpReply outcome) // the first outcome counts
	{
		if (std::exchange(is_done, true)) return;
		reply = std::move(outcome);
		progress = 1;
	}
};

namespace {

using State = HttpTransfer::State;

// A transfer's thread may outlive main(), so OpenSSL must not free its tables when the process exits.
[[maybe_unused]] const int s_is_openssl_kept = OPENSSL_init_crypto(OPENSSL_INIT_NO_ATEXIT, nullptr);

bool is_control(char c) { return static_cast<unsigned char>(c) < 0x20 || c == 0x7F; }

HttpReply failure(std::string error) { return {.error = std::move(error)}; }

void finish(std::shared_ptr<State> state, HttpReply reply)
{
	call_on_main_thread([state = std::move(state), reply = std::move(reply)]() mutable {
		state->end_with(std::move(reply));
	});
}

// ---- Over the network ------------------------------------------------------------

size_t receive_body(char* data, size_t, size_t size, void* body)
{
	std::string& received = *static_cast<std::string*>(body);
	if (received.size() + size > HttpTransfer::MAX_BODY_BYTES) return 0; // aborts the transfer
	received.append(data, size);
	return size;
}

int report_progress(void* transfer, curl_off_t total, curl_off_t received, curl_off_t, curl_off_t)
{
	State& state = *static_cast<State*>(transfer);
	if (total > 0) state.progress = std::min(float(received) / float(total), 1.f);
	return state.is_abandoned;
}

void set_options(CURL* curl, State& state)
{
	constexpr long STALL_SECONDS = 30, MAX_REDIRECTS = 5;
	const HttpRequest& request = state.request;
	std::string url; // callers do not encode their queries, and a space would end the request line
	for (const char c : request.url) url += c == ' ' ? "%20" : std::string(1, c);
	curl_easy_setopt(curl, CURLOPT_URL, url.c_str());
	curl_easy_setopt(curl, CURLOPT_PROTOCOLS_STR, "http,https");
	curl_easy_setopt(curl, CURLOPT_REDIR_PROTOCOLS_STR, "http,https");
	curl_easy_setopt(curl, CURLOPT_FOLLOWLOCATION, long(!request.is_post));
	curl_easy_setopt(curl, CURLOPT_MAXREDIRS, MAX_REDIRECTS);
	curl_easy_setopt(curl, CURLOPT_NOSIGNAL, 1L);
	curl_easy_setopt(curl, CURLOPT_TIMEOUT_MS, long(std::max(request.timeout_seconds, 0.0) * 1000));
	curl_easy_setopt(curl, CURLOPT_CONNECTTIMEOUT, STALL_SECONDS);
	curl_easy_setopt(curl, CURLOPT_LOW_SPEED_LIMIT, 1L);
	curl_easy_setopt(curl, CURLOPT_LOW_SPEED_TIME, STALL_SECONDS);
	curl_easy_setopt(curl, CURLOPT_NOPROGRESS, 0L);
	curl_easy_setopt(curl, CURLOPT_XFERINFOFUNCTION, report_progress);
	curl_easy_setopt(curl, CURLOPT_XFERINFODATA, &state);
	if (!request.is_post) return;
	curl_easy_setopt(curl, CURLOPT_POSTFIELDSIZE_LARGE, curl_off_t(request.body.size()));
	curl_easy_setopt(curl, CURLOPT_POSTFIELDS, request.body.data());
}

HttpReply fetch(State& state)
{
	[[maybe_unused]] static const CURLcode s_initialised = curl_global_init(CURL_GLOBAL_DEFAULT);
	const std::unique_ptr<CURL, void (*)(CURL*)> handle(curl_easy_init(), curl_easy_cleanup);
	CURL* const curl = handle.get();
	if (!curl) return failure("The HTTP client could not be started");

	curl_slist* const headers = curl_slist_append(nullptr, "Expect:"); // sends the body without asking first
	const std::unique_ptr<curl_slist, void (*)(curl_slist*)> held_headers(headers, curl_slist_free_all);
	for (const auto& [name, value] : state.request.headers)
		curl_slist_append(headers, (name + ": " + value).c_str());
	HttpReply reply;
	set_options(curl, state);
	curl_easy_setopt(curl, CURLOPT_HTTPHEADER, headers);
	curl_easy_setopt(curl, CURLOPT_WRITEFUNCTION, receive_body);
	curl_easy_setopt(curl, CURLOPT_WRITEDATA, &reply.body);
	if (const CURLcode code = curl_easy_perform(curl)) return failure(curl_easy_strerror(code));

	long status = 0;
	curl_easy_getinfo(curl, CURLINFO_RESPONSE_CODE, &status);
	reply.status = int(status);
	for (curl_header* header = nullptr; (header = curl_easy_nextheader(curl, CURLH_HEADER, -1, header));)
		reply.headers[to_lower(header->name)] = header->value;
	return reply;
}

// ---- Inside the process ----------------------------------------------------------

std::map<std::string, LocalHosts::Host>& local_hosts()
{
	static std::map<std::string, LocalHosts::Host> s_hosts;
	return s_hosts;
}

const LocalHosts::Host* find_local_host(const Url& url)
{
	for (const auto& [domain, host] : local_hosts())
		if (url.authority.ends_with(domain)) return &host;
	return nullptr;
}

HttpReply ask(const LocalHosts::Host& host, const HttpRequest& request)
{
	try {
		return host(request);
	} catch (const std::exception& exception) {
		return {.status = 500, .body = exception.what()};
	}
}

void start(const std::shared_ptr<State>& state)
{
	const std::optional<Url> url = Url::parse(state->request.url);
	if (!url || !url->is_http()) return finish(state, failure("Unsupported URL"));
	for (const auto& [name, value] : state->request.headers)
		if (std::ranges::any_of(name + value, is_control)) return finish(state, failure("Invalid header"));

	const LocalHosts::Host* const host = find_local_host(*url);
	if (!host) return std::thread([state] { finish(state, fetch(*state)); }).detach();
	if (is_lockstep()) return finish(state, ask(LocalHosts::Host(*host), state->request));

	if (const std::chrono::duration<double> limit(state->request.timeout_seconds); limit.count() > 0)
		state->deadline = Clock::now() + std::chrono::duration_cast<Clock::duration>(limit);
	JobQueue::of<LocalHosts>().add([state, host = *host] { finish(state, ask(host, state->request)); });
}

} // namespace

std::optional<Url> Url::parse(std::string_view text)
{
	const size_t scheme_end = text.find("://");
	if (scheme_end == 0 || scheme_end == text.npos || std::ranges::any_of(text, is_control)) return {};
	Url url;
	url.scheme = to_lower(text.substr(0, scheme_end));
	if (url.scheme.find_first_not_of("abcdefghijklmnopqrstuvwxyz0123456789+-.") != text.npos) return {};

	text = text.substr(0, text.find('#')).substr(scheme_end + 3);
	const size_t query_start = std::min(text.find('?'), text.size());
	const size_t path_start = std::min(text.find('/'), query_start);
	url.authority = to_lower(text.substr(0, path_start));
	if (url.authority.empty() || url.authority.find_first_of(" @\\") != text.npos) return {};
	url.path = path_start < query_start ? text.substr(path_start, query_start - path_start) : "/";
	if (query_start < text.size()) url.query = text.substr(query_start + 1);
	return url;
}

std::string Url::text() const
{
	return scheme + "://" + authority + path + (query.empty() ? "" : "?" + query);
}

HttpTransfer::HttpTransfer(HttpRequest request) : m_state(std::make_shared<State>())
{
	m_state->request = std::move(request);
	try {
		start(m_state);
	} catch (const std::system_error& no_thread) {
		finish(m_state, failure(no_thread.what()));
	}
}

HttpTransfer::~HttpTransfer() { m_state->is_abandoned = true; }

bool HttpTransfer::is_done() const
{
	// A local host can block, for example on a file lock that another program holds.
	if (m_state->deadline && Clock::now() >= *m_state->deadline)
		m_state->end_with(failure("Timeout was reached"));
	return m_state->is_done;
}

float HttpTransfer::progress() const { return m_state->progress; }
HttpReply& HttpTransfer::reply() { return m_state->reply; }

void LocalHosts::set(const std::string& domain, Host host)
{
	if (host)
		local_hosts()[domain] = std::move(host);
	else
		local_hosts().erase(domain);
}

void LocalHosts::wait_until_idle() { JobQueue::of<LocalHosts>().finish(); }

} // namespace engine
