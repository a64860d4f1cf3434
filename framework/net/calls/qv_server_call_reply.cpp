// Verifying and decoding the reply.
#include "engine/system/languages.h"
#include "engine/values/format.h"
#include "engine/values/split.h"
#include "framework/net/calls/big_endian.h"
#include "framework/net/calls/data_encryptor.h"
#include "framework/net/calls/message_auth.h"
#include "framework/net/calls/qv_server_call.h"
#include "framework/net/http/http_call_response.h"
#include "framework/runtime/crypto/raruza_rirurizod.h"
#include "framework/runtime/text/mini_json_extensions.h"
#include "framework/runtime/text/object_parser.h"

#include <limits>

namespace hadrix {

using engine::Value;
using engine::ValueMap;
using Call = QVServerCall;
using Code = ServerErrorCode;

namespace {

// Thrown by the steps below to end the call with this result.
struct Failure {
	Code code;
	std::string message;
	std::string quoted_reply =
	    {}; // follows the message for the caller, but may hold tokens and is not logged
};

void check_status(const HttpCallResponse& response)
{
	const int32_t status = int32_t(response.StatusCode);
	if (status >= int32_t(HttpCallResponse::HttpStatus::NotFound))
		throw Failure{Code(status),
		              "Server returned a failed status code of: " + Value(response.StatusCode).text()};
	if (response.Data.empty()) throw Failure{Code::DataMissing, "No data returned from the server."};
}

// The frame holds the version, the HMAC's length, the HMAC and the encrypted payload.
std::string open_frame(std::string_view frame)
{
	try {
		FrameReader reader(frame);
		const int16_t version = reader.number<int16_t>();
		if (version != DataEncryptor::SYSTEM_VERSION)
			throw Failure{
			    Code::DecryptionVersionMismatch,
			    engine::format("Encryption version in message '{0}' does not match local version '{1}'",
			                   version, DataEncryptor::SYSTEM_VERSION)};
		const std::string_view hmac = reader.counted_bytes();
		if (!engine::equal_secrets(hmac, MessageAuth::hmac_sha256(reader.rest(), MessageAuth::SigningKey())))
			throw Failure{Code::DecryptionFailed, "Generated HMAC hash did not match received hash."};
		if (auto text = DataEncryptor::decrypt_data_with_server_public_key(reader.rest())) return *text;
		throw Failure{Code::DecryptionFailed, "Failed to decrypt the returned data."};
	} catch (const std::out_of_range& exception) {
		throw Failure{Code::DataParseFailed,
		              std::string("Failed to parse the returned data: ") + exception.what()};
	}
}

ValueMap parse(const std::string& text)
{
	if (std::optional<ValueMap> reply = MiniJsonExtensions::dictionary_from_json(text))
		return std::move(*reply);
	throw Failure{Code::DataParseFailed, "Failed to decode the json data. Data string: ", text};
}

Failure read_error(const Value& error)
{
	constexpr int32_t NO_CODE = std::numeric_limits<int32_t>::min();
	const ValueMap* const members = error.get_if<ValueMap>();
	if (!members)
		return {Code::MissingErrorCode,
		        "Server returned an 'err' key, but the error value was not a Dictionary."};

	int32_t code = NO_CODE;
	std::string message;
	const Value* const sent_code = members->find(Call::KEY_ERROR_CODE);
	if (sent_code && !ObjectParser::try_convert_to_int(*sent_code, code, /*show_errors=*/false)) {
		message =
		    engine::format("Server returned error code that wasn't convertible to int: '{0}'", *sent_code);
		code = int32_t(Code::ErrorParseFailed);
	}
	const Value& sent_message = error[Call::KEY_ERROR_MSG];
	if (!sent_message.is_nothing() && !sent_message.text().empty())
		message = engine::format("Server returned error message: '{0}', error code {1}", sent_message, code);
	if (message.empty())
		message = code == NO_CODE ? "Server returned error, but had no code or msg."
		                          : engine::format("Server returned error code: {0}", code);
	return {code == NO_CODE ? Code::UnknownServerError : Code(code), message};
}

ValueMap read_data(const ValueMap& reply)
{
	if (const Value* const error = reply.find(Call::KEY_ERROR)) throw read_error(*error);
	const Value* const data = reply.find(Call::KEY_DATA);
	if (!data) throw Failure{Code::DataKeyMissing, "'Data' key is missing from the returned data."};
	if (const ValueMap* const members = data->get_if<ValueMap>()) return *members;
	if (*data == Value(engine::ValueList())) return {};
	throw Failure{Code::TypeMismatch, "Data returned from server was not a Dictionary."};
}

void check_key(const std::string& text, const ValueMap& reply, const ValueMap& data)
{
	const Value* const member = reply.find(Call::KEY_KEY);
	if (!member) throw Failure{Code::HashKeyMissing, "'Key' key is missing from the returned data."};
	const std::string key = member->get_or(std::string());
	const std::optional<std::string> signed_text = Call::extract_key(text);

	std::vector<std::string> hashed;
	for (const auto& [name, value] : data) hashed.push_back(name);
	hashed.push_back(RaruzaRirurizod::qv_md5(signed_text.value_or("")));
	if (!signed_text || RaruzaRirurizod::qv_hash_crypt(key, hashed) != key)
		throw Failure{Code::KeyMismatch, "Keys failed to match."};
}

} // namespace

std::optional<std::string> QVServerCall::extract_key(std::string reply)
{
	const std::string_view pattern =
	    reply.find(KEY_STR_COMMA) != reply.npos ? KEY_STR_COMMA : KEY_STR_NO_COMMA;
	const size_t start = reply.find(pattern), length = pattern.size() + KEY_STR_REMAIN_LEN;
	if (start == reply.npos) return reply;
	if (start + length > reply.size()) return {};
	// Erasing in place would take quadratic time on a reply that repeats the member.
	return engine::join(engine::split(reply, reply.substr(start, length)), "");
}

void QVServerCall::server_call_succeeded(const HttpCallResponse* response)
{
	if (!response) return server_call_failed(nullptr, ErrorCode::EmptyResponse);
	ValueMap result{{KEY_SUCCESS, true}};
	try {
		check_status(*response);
		const bool is_binary =
		    engine::to_lower(response->get_header_value(HEADER_CONTENT_TYPE)) == TYPE_APP_X_BINARY;
		const std::string text = is_binary ? open_frame(response->Data) : response->Data;
		const ValueMap reply = parse(text);
		ValueMap data = read_data(reply);
		// Errors may come unencrypted, but anybody on the line could sign an unencrypted success.
		if (m_encrypt_data && !is_binary)
			throw Failure{ErrorCode::DecryptionFailed, "The reply to an encrypted call is not encrypted."};
		if (!is_binary) check_key(text, reply, data);
		log_success(reply, is_binary);

		result.set(KEY_DATA, std::move(data));
		result.set(KEY_ERROR_CODE, int32_t(ErrorCode::None));
		result.set(KEY_ERROR_MSG, "");
		if (const Value* const time = reply.find(KEY_SERVER_TIME))
			if (const auto date = engine::Date::parse(time->get_or(std::string())))
				result.set(KEY_SERVER_TIME, *date);
	} catch (const Failure& failure) {
		return fail(int32_t(failure.code), failure.message + failure.quoted_reply, failure.message);
	}
	on_call_finished_event(*this, result);
}

void QVServerCall::server_call_failed(const HttpCallResponse* response, ErrorCode code)
{
	const std::string message = response ? response->ErrorStr : "Was passed a null HttpCallResponse object.";
	const bool is_transport_failure = response && code == ErrorCode::CallFailed;
	fail(is_transport_failure ? int32_t(response->ErrorCode) : int32_t(code), message, message);
}

void QVServerCall::fail(int32_t code, const std::string& message, const std::string& logged_message)
{
	ValueMap result{{KEY_SUCCESS, false}, {KEY_ERROR_CODE, code}, {KEY_ERROR_MSG, logged_message}};
	log_failure(result);
	result.set(KEY_ERROR_MSG, message);
	on_call_finished_event(*this, result);
}

} // namespace hadrix
