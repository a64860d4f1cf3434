// The outcome of an HttpCallRequest.
#pragma once

#include "engine/values/enum.h"

#include <map>
#include <memory>
#include <string>

namespace hadrix {

class HttpCallRequest;
class INativeHttpCall;

class HttpCallResponse {
public:
	CLASS_ENUM(NetworkErrors, NoError, ParameterError, ExceptionThrown, UnknownError, NativeError,
	           AndroidPlugin)
	CLASS_ENUM(HttpStatus, NoStatus = 0, Continue = 100, Switching, Processing, OK = 200, Created, Accepted,
	           NonAuthInfo, NoContent, ResetContent, PartialContent, MultiStatus, AlreadyReported,
	           IMUsed = 226, MultipleChoices = 300, MovedPerm, Found, SeeOther, NotModified, UseProxy,
	           SwitchProxy, TempRedirect, PermRedirect, BadRequest = 400, Unauthorized, PaymentRequired,
	           Forbidden, NotFound, MethodNotAllowed, NotAcceptable, ProxyAuthRequired, RequestTimeout,
	           Conflict, Gone, LengthRequired, PreconditionFailed, PayloadTooLarge, URITooLong,
	           UnsupportedMediaType, RangeNotSatisfiable, ExpectationFailed, ImATeapot, EnhanceYourCalm = 420,
	           MisdirectedRequest, UnprocessableEntity, Locked, FailedDependency, UnorderedCollection,
	           UpgradeRequired, PreconditionRequired = 428, TooManyRequests, RequestHeaderFieldTooLarge = 431,
	           NoResponse = 444, RetryWith = 449, BlockedByWindowsParentalControls,
	           UnavailableForLegalReasons, RequestHeaderTooLarge = 494, CertError, NoCert, HttpToHttps,
	           ClientClosedRequest = 499, InternalServerError, NotImplemented, BadGateway, ServiceUnavailable,
	           GatewayTimeout, HttpVersionNotSupported, VariantAlsoNegotiates, InsufficientStorage,
	           LoopDetected, BandwidthLimitExceeded, NotExtended, NetworkAuthRequired,
	           NetworkReadTimeout = 598, NetworkConnectTimeout)

	explicit HttpCallResponse(std::shared_ptr<HttpCallRequest> request = {},
	                          std::shared_ptr<INativeHttpCall> call = {});

	// Returns the header's value, or an empty string. Names are compared without regard to case.
	std::string get_header_value(std::string_view name) const;
	void set_headers(std::map<std::string, std::string> headers) { Headers = std::move(headers); }
	// Returns true for the statuses 400 to 403. Our servers explain such a refusal in the body.
	bool is_refusal_with_reply() const
	{
		return StatusCode >= HttpStatus::BadRequest && StatusCode <= HttpStatus::Forbidden;
	}

	// Called by the transport. They let it fill in this response, then raise the request's event.
	void native_succeeded();
	void native_failed();

	std::string Data; // the body, also of a refused request: bytes, or text in UTF-8
	HttpStatus StatusCode = HttpStatus::NoStatus;
	std::shared_ptr<HttpCallRequest> Request;
	// After a failure: the HTTP status of a refused request, 0 if no reply came, else ExceptionThrown.
	NetworkErrors ErrorCode = NetworkErrors::NoError;
	std::string ErrorStr;
	std::map<std::string, std::string> Headers;

private:
	std::shared_ptr<INativeHttpCall> m_call;
};

} // namespace hadrix
