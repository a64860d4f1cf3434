/*
 * Lets the transport fill in the response, then raises the matching event on the request; either
 * of the two may be null.
 */
#include "framework/net/http/http_call_response.h"

#include "engine/system/languages.h"
#include "framework/net/http/http_call_request.h"
#include "framework/net/http/native_http_call.h"

namespace hadrix {

HttpCallResponse::HttpCallResponse(std::shared_ptr<HttpCallRequest> request,
                                   std::shared_ptr<INativeHttpCall> call)
    : Request(std::move(request)), m_call(std::move(call))
{}

std::string HttpCallResponse::get_header_value(std::string_view name) const
{
	for (const auto& [header, value] : Headers)
		if (engine::to_lower(header) == engine::to_lower(name)) return value;
	return {};
}

void HttpCallResponse::native_succeeded()
{
	// The copy comes first, so that the handlers see the body and the status.
	if (m_call) m_call->complete(*this);
	if (Request) Request->invoke_on_call_succeeded(this);
}

void HttpCallResponse::native_failed()
{
	// Without a transport, the error fields stay as they are and the event still follows.
	if (m_call) m_call->complete_with_error(*this);
	if (Request) Request->invoke_on_call_failed(this);
}

} // namespace hadrix
