// The server's side of the wire format: checking a request, and signing or encrypting the reply.
#pragma once

#include "engine/system/http.h"
#include "platform/servers/server_call.h"

#include <nlohmann/json.hpp>

namespace platform {

struct OpenedRequest {
	Json body;
	std::optional<ServerSession> session = {}; // of an encrypted request
};

// Throws ServerError unless the request is for this app and its hash, or its HMAC and token or nonce, hold.
OpenedRequest open_request(const engine::HttpRequest& request, const std::string& app_id, ServerStore& store,
                           int64_t now);

// Encrypts the reply if the request was encrypted, and signs it otherwise. `data` is an object.
engine::HttpReply make_reply(const OpenedRequest& request, const Json& data);
engine::HttpReply make_error_reply(const ServerError& error);

} // namespace platform
