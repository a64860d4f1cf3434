// Carries out an HttpCallRequest with the engine's HTTP client.
#pragma once

#include "engine/core/routine.h"
#include "engine/system/http.h"
#include "framework/net/http/native_http_call.h"

#include <optional>
#include <string>

namespace hadrix {

// A reply with a status of 400 or more counts as a failure.
class WWWHttpCall : public INativeHttpCall {
public:
	static constexpr int32_t DEFAULT_TIMEOUT = 10;
	static constexpr const char* HEADER_VALUE_SEPARATOR = ",";

	void connect(std::shared_ptr<HttpCallRequest> request,
	             std::shared_ptr<HttpCallResponse> response) override;
	void remove_native_call(HttpCallResponse&) override { m_web_request.reset(); }
	void complete(HttpCallResponse& response) override;
	void complete_with_error(HttpCallResponse& response) override;
	int32_t default_timeout() const override { return DEFAULT_TIMEOUT; }

private:
	// The response owns this call, so the routine keeps all three objects alive.
	engine::Routine transfer_routine(std::shared_ptr<HttpCallResponse> response);
	void start_transfer(const HttpCallRequest& request);
	std::string error_text(); // empty if the finished transfer succeeded

	std::shared_ptr<HttpCallRequest> m_http_call_request;
	std::optional<engine::HttpTransfer> m_web_request;
};

} // namespace hadrix
