/*
 * Checks a request before an action runs, and wraps the outcome for the way back. open_request()
 * settles the app id and nonce parameter, then takes one of two paths: without an authorization
 * header the query's "key" must match a salted hash, and with one the session's HMAC must match
 * before the body is decrypted. The session found on the second path travels in OpenedRequest to
 * make_reply(), which encrypts if it is set and otherwise adds a hash.
 */
#include "platform/servers/server_envelope.h"

#include "engine/system/cryptography.h"
#include "engine/values/date.h"
#include "engine/values/split.h"
#include "platform/servers/server_sessions.h"

#include <algorithm>

namespace platform {

namespace {

using namespace std::string_literals;
using Query = std::vector<std::pair<std::string, std::string>>;

constexpr const char *TYPE_JSON = "application/json", *TYPE_BINARY = "application/x-binary";
constexpr size_t IV_SIZE = 16, DEEPEST_NESTING = 64;
// A 16-bit version, alone or followed by the 32-bit length of the next field; all big-endian.
const std::string VERSION = "\0\1"s;
// The lengths are fixed: 0x10 is the IV's 16 bytes, and 0x20 the 32 bytes of an HMAC-SHA256.
const std::string BEFORE_IV = VERSION + "\0\0\0\x10"s;
const std::string BEFORE_HMAC = VERSION + "\0\0\0\x20"s;

Query parse_query(const std::string& text)
{
	Query query;
	for (const std::string& parameter : engine::split(text, "&"))
		if (const size_t sign = parameter.find('='); sign != parameter.npos)
			query.emplace_back(parameter.substr(0, sign), parameter.substr(sign + 1));
	return query;
}

std::string value_of(const Query& query, std::string_view name)
{
	const auto found = std::ranges::find(query, name, &Query::value_type::first);
	return found == query.end() ? std::string() : found->second;
}

Json parse_body(const std::string& text)
{
	// The exception leaves the parser although allow_exceptions is off, since that covers only the
	// parser's own errors. A syntax error yields a discarded value, which is no object.
	const auto limit_depth = [](int depth, Json::parse_event_t, Json&) {
		if (size_t(depth) > DEEPEST_NESTING)
			throw ServerError{ServerError::InvalidJson, "Nested too deeply."};
		return true;
	};
	Json body = Json::parse(text, limit_depth, /*allow_exceptions=*/false);
	if (!body.is_object()) throw ServerError{ServerError::InvalidJson, "The body is no JSON object."};
	return body;
}

// Hashes the object's member names, the MD5 of the message and any further texts.
std::string salted_hash(const std::string& salt, const Json& object, const std::string& message,
                        const std::vector<std::string>& further = {})
{
	std::string digests = salt;
	// Only the top-level names count, in the order in which the object holds them, so both sides
	// must agree on it.
	for (const auto& member : object.items()) digests += engine::sha256(member.key());
	digests += engine::sha256(engine::to_hex(engine::md5(message)));
	for (const std::string& text : further) digests += engine::sha256(text);
	// A salt of two characters gives a key of 13: the salt and the first 11 hexadecimal digits.
	return salt + engine::to_hex(engine::sha256(digests), /*is_upper_case=*/true).substr(0, 11);
}

OpenedRequest open_plain(const std::string& text, const Query& query)
{
	const std::string key = value_of(query, "key");
	if (key.empty()) throw ServerError{ServerError::MissingKey, "The key is missing."};
	Json body = parse_body(text);
	std::vector<std::string> values;
	for (const auto& [name, value] : query)
		if (name != "key") values.push_back(value);
	// The key's first two characters are the salt, and the query's other values enter the hash in
	// the order they were sent.
	if (!engine::equal_secrets(key, salted_hash(key.substr(0, 2), body, text, values)))
		throw ServerError{ServerError::InvalidKey, "The key does not match."};
	return {std::move(body)};
}

OpenedRequest open_encrypted(const std::string& frame, const std::string& authorization,
                             ServerSessions sessions)
{
	const std::vector<std::string> parts = engine::split(authorization, ";qvv=");
	if (parts.size() != 2 || !parts[0].starts_with("qvst="))
		throw ServerError{ServerError::TokenInvalid, "The authorization is malformed."};
	const std::string credential = parts[0].substr(5);
	// The credential is a nonce or the session token itself. If no nonce can be redeemed, it is
	// looked up as a token. A redeemed nonce stays used up even if a later check fails.
	const std::optional<ServerSessions::Nonce> nonce = sessions.redeem_nonce(credential);
	ServerSession session = sessions.require(nonce ? nonce->token : credential);
	if (session.hmac_key.empty()) throw ServerError{ServerError::TokenInvalid, "The session has no keys."};

	// The HMAC covers the whole frame, version, length and IV included, and nothing is decrypted
	// before it holds. The header carries 2 + 32 = 34 bytes in Base64.
	if (!engine::equal_secrets(engine::from_base64(parts[1]).value_or(""),
	                           VERSION + engine::hmac_sha256(session.hmac_key, frame)))
		throw ServerError{ServerError::InvalidHash, "The HMAC does not match."};
	std::optional<std::string> text;
	// A frame needs more than 6 + 16 = 22 bytes, so that at least one encrypted byte follows the
	// IV.
	if (frame.starts_with(BEFORE_IV) && frame.size() > BEFORE_IV.size() + IV_SIZE)
		text = engine::aes_decrypt(frame.substr(BEFORE_IV.size() + IV_SIZE), session.aes_key,
		                           frame.substr(BEFORE_IV.size(), IV_SIZE));
	if (!text) throw ServerError{ServerError::FailedToDecrypt, "The body cannot be decrypted."};

	Json body = parse_body(*text);
	// Comparing as Json lets a missing field or one of another type count as a mismatch instead of
	// throwing a type error.
	if (nonce && (body.value("action", Json()) != nonce->action ||
	              body.value("session_token", Json()) != nonce->token))
		throw ServerError{ServerError::InvalidNonce, "The nonce was issued for another call."};
	return {std::move(body), std::move(session)};
}

engine::HttpReply ok(const char* type, std::string body)
{
	return {.status = 200, .headers = {{"content-type", type}}, .body = std::move(body)};
}

} // namespace

OpenedRequest open_request(const engine::HttpRequest& request, const std::string& app_id, ServerStore& store,
                           int64_t now)
{
	const Query query = parse_query(engine::Url::parse(request.url).value().query);
	const std::string sent_app_id = value_of(query, "app_id") + value_of(query, "appid");
	// This comes first so that an empty app id from the settings can never match.
	if (sent_app_id.empty()) throw ServerError{ServerError::MissingAppId, "The app id is missing."};
	if (sent_app_id != app_id) throw ServerError{ServerError::InvalidAppId, "Unknown app id."};
	// This nonce is a digest of a device id and the time. It cannot be recomputed, and calls may share it.
	if (value_of(query, "nonce").empty())
		throw ServerError{ServerError::MissingNonce, "The nonce is missing."};

	const auto authorization = request.headers.find("authorization");
	if (authorization == request.headers.end()) return open_plain(request.body, query);
	return open_encrypted(request.body, authorization->second, ServerSessions(store, now));
}

engine::HttpReply make_reply(const OpenedRequest& request, const Json& data)
{
	const Json reply = {{"success", true},
	                    {"data", data.empty() ? Json::array() : data},
	                    {"server_time", engine::Date::utc_now().text("yyyy-MM-dd'T'HH:mm:ss'+00:00'")}};
	std::string text = reply.dump();
	if (!request.session) {
		const std::string key = salted_hash(engine::to_hex(engine::random_bytes(1)), data, text);
		// The key goes in before the closing brace, after the hash was taken: {"a":1} becomes
		// {"a":1,"key":"..."}. A client has to take it out again before hashing.
		return ok(TYPE_JSON, text.insert(text.size() - 1, ",\"key\":\"" + key + "\""));
	}
	const std::string iv = engine::random_bytes(IV_SIZE); // the client adopts it, so it must be fresh
	const std::string frame =
	    BEFORE_IV + iv + engine::aes_encrypt(text, request.session->aes_key, iv).value();
	return ok(TYPE_BINARY, BEFORE_HMAC + engine::hmac_sha256(request.session->hmac_key, frame) + frame);
}

// Goes out with status 200 and neither hashed nor encrypted, even if the request was encrypted, so
// "success" alone tells a refusal from an answer.
engine::HttpReply make_error_reply(const ServerError& error)
{
	const Json reply = {{"success", false}, {"err", {{"code", int(error.code)}, {"msg", error.message}}}};
	return ok(TYPE_JSON, reply.dump());
}

} // namespace platform
