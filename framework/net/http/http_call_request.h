// One HTTP request of the framework, with an event for each outcome.
#pragma once

#include "engine/values/enum.h"
#include "framework/runtime/lifecycle/callbacks.h"

#include <map>
#include <memory>
#include <string>
#include <vector>

namespace hadrix {

class HttpCallResponse;

// Create it with std::make_shared: a connected request keeps itself alive until one of its events is raised.
class HttpCallRequest : public std::enable_shared_from_this<HttpCallRequest> {
public:
	// Only GET and POST are transferred; the other methods fail.
	CLASS_ENUM(HttpMethods, GET, POST, HEAD, OPTIONS, PUT, DELETE, TRACE, CONNECT, PATCH)
	enum class HttpVersions { HttpV09, HttpV10, HttpV11 };
	static constexpr const char* VERSION_TO_STRING[] = {"HTTP/0.9", "HTTP/1.0", "HTTP/1.1"};
	static constexpr const char* DEFAULT_THREAD_NAME = "HttpCallRequest";

	HttpCallRequest() = default;
	HttpCallRequest(const std::string& url, std::string body, HttpMethods method,
	                std::string thread_name = {});
	HttpCallRequest(const std::string& url, HttpMethods method, std::string thread_name = {});

	// Starts the transfer and returns true. Exactly one of the two events follows, possibly inside this call.
	bool Connect();
	Callbacks<HttpCallResponse*> on_call_succeeded_event;
	Callbacks<HttpCallResponse*> on_call_failed_event;
	void invoke_on_call_succeeded(HttpCallResponse* response) { on_call_succeeded_event(response); }
	void invoke_on_call_failed(HttpCallResponse* response) { on_call_failed_event(response); }

	const std::string& UrlStr() const { return m_uri; }
	void set_UrlStr(const std::string& url); // ignores anything but an absolute http or https URL

	// Seconds. Connect() replaces it with the transport's default, unless it is negative, which means no
	// limit. A negative value cannot be changed again.
	int32_t ConnectTimeout() const { return m_timeout; }
	void set_ConnectTimeout(int32_t seconds);

	std::string HttpMethodStr() const { return std::string(engine::name_of(HttpMethod)); }
	std::string HttpVersionStr() const { return VERSION_TO_STRING[size_t(HttpVersion)]; }

	// Names are trimmed and stored in lower case, and values are trimmed. Reading a missing header adds it
	// without values.
	void add_header(std::string_view name, std::string_view value);
	void set_header(std::string_view name, std::string_view value);
	std::string get_header(std::string_view name); // the first value, or an empty string
	std::vector<std::string>& get_headers(std::string_view name);
	std::string get_header_as_string(std::string_view name);
	std::string consolidate_headers_as_string() const; // a line "name:values" for each header
	std::map<std::string, std::string> consolidate_headers_for_json() const;

	HttpMethods HttpMethod = HttpMethods::GET;
	HttpVersions HttpVersion = HttpVersions::HttpV11;
	std::map<std::string, std::vector<std::string>> Headers;
	std::string Data; // the body: bytes, or text in UTF-8
	std::string ThreadName = DEFAULT_THREAD_NAME;

private:
	std::string m_uri;
	int32_t m_timeout = 0;
};

} // namespace hadrix
