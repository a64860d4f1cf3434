// HTTP requests that never block the main thread, to the network or to a host inside the process.
#pragma once

#include "engine/core/function.h"

#include <cstddef>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <string_view>

namespace engine {

// The parts of "scheme://authority/path?query". Nothing is percent-decoded.
struct Url {
	std::string scheme;    // lower case
	std::string authority; // the host and, if given, the port; lower case
	std::string path;      // "/" at least
	std::string query;     // without the question mark

	// Returns nullopt unless the text is an absolute URL without a user name or control characters.
	static std::optional<Url> parse(std::string_view text);
	bool is_http() const { return scheme == "http" || scheme == "https"; }
	std::string text() const;
};

using HttpHeaders = std::map<std::string, std::string>; // names in lower case

struct HttpRequest {
	std::string url;
	bool is_post = false;
	HttpHeaders headers = {};
	std::string body = {};
	double timeout_seconds = 0; // for the whole transfer; with 0, only a stalled transfer times out
};

struct HttpReply {
	int status = 0; // 0 if no complete reply came
	HttpHeaders headers = {};
	std::string body = {};
	std::string error = {}; // why no complete reply came; empty for any status, 404 included
};

// One request under way. Only http and https are fetched, also after a redirect, and certificates are
// checked. Destroying the transfer abandons it. Main thread only.
class HttpTransfer {
public:
	static constexpr size_t MAX_BODY_BYTES = 64 << 20;

	explicit HttpTransfer(HttpRequest request);
	~HttpTransfer();
	HttpTransfer(const HttpTransfer&) = delete;
	HttpTransfer& operator=(const HttpTransfer&) = delete;

	bool is_done() const;   // never true in the frame in which the transfer began
	float progress() const; // the received share of the body, from 0 to 1
	HttpReply& reply();     // empty until the transfer is done

	struct State;

private:
	std::shared_ptr<State> m_state;
};

// Hosts that live inside this process. Requests to them open no socket.
class LocalHosts {
public:
	// Runs on a worker thread, for one request at a time and in the order of sending. In lockstep it runs on
	// the main thread instead.
	using Host = std::function<HttpReply(const HttpRequest&)>;

	// `host` answers for every host name that ends in `domain`. An empty function removes the domain.
	static void set(const std::string& domain, Host host);
	// Blocks until every request sent so far has been served. Call it before the program's statics are
	// destroyed.
	static void wait_until_idle();
};

} // namespace engine
