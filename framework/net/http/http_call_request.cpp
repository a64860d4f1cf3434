/*
 * Builds an HTTP request and hands it to a new transport for each Connect(). The constructors and
 * setters only fill in fields; the transport reads the URL, the headers and the body when it
 * starts the transfer, so set them before Connect(). Access to a header by name goes through
 * get_headers(), which normalizes the name, while the consolidate methods read the stored map as
 * it is.
 */
#include "framework/net/http/http_call_request.h"

#include "engine/system/http.h"
#include "engine/system/languages.h"
#include "engine/values/split.h"
#include "engine/values/utf8.h"
#include "framework/net/http/http_call_response.h"
#include "framework/net/http/www_http_call.h"

namespace hadrix {

HttpCallRequest::HttpCallRequest(const std::string& url, std::string body, HttpMethods method,
                                 std::string thread_name)
    : HttpMethod(method), Data(std::move(body))
{
	set_UrlStr(url);
	if (!thread_name.empty()) ThreadName = std::move(thread_name);
}

HttpCallRequest::HttpCallRequest(const std::string& url, HttpMethods method, std::string thread_name)
    : HttpCallRequest(url, {}, method, std::move(thread_name))
{}

bool HttpCallRequest::Connect()
{
	const auto call = std::make_shared<WWWHttpCall>();
	// This must come before connect(), because the transport may read the timeout as soon as it
	// starts.
	set_ConnectTimeout(call->default_timeout());
	call->connect(shared_from_this(), std::make_shared<HttpCallResponse>(shared_from_this(), call));
	return true;
}

void HttpCallRequest::set_UrlStr(const std::string& url)
{
	const std::optional<engine::Url> parsed = engine::Url::parse(url);
	// A rejected URL leaves the former one in place; if there was none, the URL stays empty and
	// the transfer fails.
	if (parsed && parsed->is_http()) m_uri = url;
}

void HttpCallRequest::set_ConnectTimeout(int32_t seconds)
{
	// With -1 stored, the 10 seconds that WWWHttpCall supplies are ignored.
	if (m_timeout >= 0) m_timeout = seconds;
}

std::vector<std::string>& HttpCallRequest::get_headers(std::string_view name)
{
	return Headers[engine::to_lower(engine::trimmed(name))];
}

void HttpCallRequest::add_header(std::string_view name, std::string_view value)
{
	get_headers(name).emplace_back(engine::trimmed(value));
}

void HttpCallRequest::set_header(std::string_view name, std::string_view value)
{
	get_headers(name) = {std::string(engine::trimmed(value))};
}

std::string HttpCallRequest::get_header(std::string_view name)
{
	const std::vector<std::string>& values = get_headers(name);
	return values.empty() ? std::string() : values.front();
}

std::string HttpCallRequest::get_header_as_string(std::string_view name)
{
	return engine::join(get_headers(name), ", ");
}

std::map<std::string, std::string> HttpCallRequest::consolidate_headers_for_json() const
{
	std::map<std::string, std::string> headers;
	// Two values "a" and "b" become "a, b".
	for (const auto& [name, values] : Headers) headers[name] = engine::join(values, ", ");
	return headers;
}

std::string HttpCallRequest::consolidate_headers_as_string() const
{
	std::string lines;
	for (const auto& [name, values] : consolidate_headers_for_json()) lines += name + ":" + values + "\n";
	return lines;
}

} // namespace hadrix
