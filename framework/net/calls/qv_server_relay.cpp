/*
 * Runs the part of a server exchange that relays share. send_through() hands data to a Dispatch
 * and passes the reply to the derived class's process_server_response(), which can use
 * read_result() to fill the Response fields. get_nonce() runs a separate GetNonce relay first and
 * ends either in send() or in process_server_response() with an error result built here.
 */
#include "framework/net/calls/qv_server_relay.h"

#include "framework/net/calls/dispatch.h"
#include "framework/net/calls/get_nonce.h"
#include "framework/runtime/text/object_parser.h"

namespace hadrix {

using engine::Value;
using engine::ValueMap;

void QVServerRelay::invoke_on_call_finished_event()
{
	const auto keep_alive = weak_from_this().lock(); // a listener may drop the last other reference
	on_call_finished_event(*this);
}

void QVServerRelay::send_through(Dispatch& dispatch, SharedMap data)
{
	dispatch.send(std::move(data), [self = shared_from_this()](const ValueMap& result) {
		self->process_server_response(result);
	});
}

void QVServerRelay::read_result(const ValueMap& result)
{
	if (const Value* const data = result.find(KEY_DATA)) ResponseData = data->get_or(ValueMap());
	const Value* const code = result.find(KEY_ERROR_CODE);
	// Without a code, the error fields keep their earlier values and "success" is not looked at.
	if (!code) return;
	ResponseErrorCode = ErrorCode(
	    ObjectParser::int_or_default(*code, int32_t(ErrorCode::ErrorParseFailed), /*show_errors=*/false));
	const Value* const message = result.find(KEY_ERROR_MSG);
	ResponseErrorMessage = message ? message->get_or(std::string()) : "Could not parse error message";

	const Value* const success = result.find(KEY_SUCCESS);
	// A nonzero code is kept, since it says more than CallFailed.
	if (ResponseErrorCode == ErrorCode::None && success && !success->get_or(true))
		ResponseErrorCode = ErrorCode::CallFailed;
}

void QVServerRelay::get_nonce(const std::string& action)
{
	m_action_for_nonce = action;
	m_get_nonce_current_attempts = 0;
	request_nonce();
}

void QVServerRelay::request_nonce()
{
	const auto request = std::make_shared<GetNonce>(m_action_for_nonce);
	request->on_call_finished_event.add(
	    [self = shared_from_this()](QVServerRelay& finished) { self->on_nonce_call_finished(finished); });
	request->send();
}

void QVServerRelay::on_nonce_call_finished(QVServerRelay& relay)
{
	// An empty nonce counts as a failure even when no error was reported.
	if (relay.ResponseErrorCode != ErrorCode::None || relay.Nonce.empty()) return get_nonce_failed();
	Nonce = relay.Nonce;
	send();
}

void QVServerRelay::get_nonce_failed()
{
	// The limit includes the first request: with 3, the first two failures ask again and the third
	// gives up.
	if (++m_get_nonce_current_attempts < NumGetNonceAttemptsAllowed) return request_nonce();
	process_server_response({{KEY_ERROR_CODE, int32_t(ErrorCode::ServerMissingNonce)},
	                         {KEY_ERROR_MSG, "Could not get a nonce for secure server call."}});
}

} // namespace hadrix
