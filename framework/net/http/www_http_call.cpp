/*
 * Runs one transfer as a coroutine: connect() starts it, start_transfer() creates the web request,
 * and the routine waits frame by frame until it is done. It then calls native_succeeded() or
 * native_failed() on the response, which calls back into complete() or complete_with_error() to
 * copy the outcome. An empty m_web_request stands for a transfer that never started or was
 * abandoned, and leads to a failure.
 */
#include "framework/net/http/www_http_call.h"

#include "engine/values/split.h"
#include "framework/net/http/http_call_request.h"
#include "framework/net/http/http_call_response.h"
#include "framework/runtime/lifecycle/coroutine_manager.h"

namespace hadrix {

using Methods = HttpCallRequest::HttpMethods;
using Errors = HttpCallResponse::NetworkErrors;

void WWWHttpCall::connect(std::shared_ptr<HttpCallRequest> request,
                          std::shared_ptr<HttpCallResponse> response)
{
	if (!request) return response->native_failed();
	m_http_call_request = std::move(request);
	CoroutineManager::Instance().start_coroutine(this, "WWWHttpCall", transfer_routine(std::move(response)));
}

void WWWHttpCall::start_transfer(const HttpCallRequest& request)
{
	const bool is_post = request.HttpMethod == Methods::POST;
	// Returning without a web request is how an unusable URL or method reaches the failure branch
	// of the routine.
	if (request.UrlStr().empty() || (!is_post && request.HttpMethod != Methods::GET)) return;
	engine::HttpRequest sent{.url = request.UrlStr(), .is_post = is_post};
	sent.timeout_seconds = request.ConnectTimeout();
	// Only a POST carries the body and the headers. Headers without values, which a mere lookup
	// can leave behind, are skipped.
	if (is_post) {
		sent.body = request.Data;
		for (const auto& [name, values] : request.Headers)
			if (!values.empty()) sent.headers[name] = engine::join(values, HEADER_VALUE_SEPARATOR);
	}
	m_web_request.emplace(std::move(sent));
}

engine::Routine WWWHttpCall::transfer_routine(std::shared_ptr<HttpCallResponse> response)
{
	start_transfer(*m_http_call_request);
	while (m_web_request && !m_web_request->is_done()) co_await engine::next_frame;

	if (m_web_request) response->set_headers(m_web_request->reply().headers);
	if (m_web_request && error_text().empty()) {
		response->native_succeeded();
	} else {
		// A 404 is stored here as the number 404, which is not a declared NetworkErrors value.
		if (m_web_request) response->ErrorCode = Errors(m_web_request->reply().status);
		response->native_failed();
	}
}

std::string WWWHttpCall::error_text()
{
	const engine::HttpReply& reply = m_web_request->reply();
	return reply.status >= 400 ? "HTTP status " + std::to_string(reply.status) : reply.error;
}

void WWWHttpCall::complete(HttpCallResponse& response)
{
	if (m_web_request) response.Data = std::move(m_web_request->reply().body);
	response.StatusCode = HttpCallResponse::HttpStatus::OK;
}

void WWWHttpCall::complete_with_error(HttpCallResponse& response)
{
	if (!m_web_request) {
		response.ErrorCode = Errors::ExceptionThrown;
		response.ErrorStr = "The web request is missing: the URL or the method is not supported.";
		return;
	}
	const auto status = HttpCallResponse::HttpStatus(m_web_request->reply().status);
	// An undeclared status such as 419 leaves StatusCode unchanged and replaces the number stored
	// by transfer_routine().
	if (engine::is_declared(status))
		response.StatusCode = status;
	else
		response.ErrorCode = Errors::ExceptionThrown;
	response.ErrorStr = error_text() + " for url: " + m_http_call_request->UrlStr();
	response.Data = std::move(m_web_request->reply().body);
}

} // namespace hadrix
