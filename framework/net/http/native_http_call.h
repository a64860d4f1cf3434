// The interface of the transport that carries out one HttpCallRequest.
#pragma once

#include <cstdint>
#include <memory>

namespace hadrix {

class HttpCallRequest;
class HttpCallResponse;

class INativeHttpCall {
public:
	virtual ~INativeHttpCall() = default;
	// Starts the transfer. It ends in the response's native_succeeded() or native_failed().
	virtual void connect(std::shared_ptr<HttpCallRequest> request,
	                     std::shared_ptr<HttpCallResponse> response) = 0;
	virtual void remove_native_call(HttpCallResponse& response) = 0; // abandons the transfer
	// These copy the transfer's outcome into the response.
	virtual void complete(HttpCallResponse& response) = 0;
	virtual void complete_with_error(HttpCallResponse& response) = 0;
	virtual int32_t default_timeout() const = 0; // seconds
};

} // namespace hadrix
