// What an action of the servers' stand-in receives, and how it refuses.
#pragma once

#include "platform/servers/server_store.h"

#include <cstdint>
#include <optional>
#include <string>

namespace platform {

// Thrown to answer with an error instead of data.
struct ServerError {
	enum Code {
		General = 1,
		MissingNonce = 2,
		MissingKey = 3,
		MissingAppId = 4,
		InvalidJson = 5,
		InvalidKey = 6,
		InvalidNonce = 7,
		InvalidAppId = 8,
		MissingDeviceId = 9,
		DatabaseError = 10,
		MissingData = 11,
		InvalidData = 12,
		NotAllowed = 13,
		UserExists = 14,
		UserDoesntExist = 15,
		TokenExpired = 16,
		TokenInvalid = 17,
		IdAlreadyAssociated = 18,
		LastRemainingAccount = 19,
		ProfaneDisplayName = 24,
		InvalidHash = 28,
		FailedToDecrypt = 29,
	};
	Code code;
	std::string message;
};

struct ServerSession {
	std::string token;
	std::string owner;        // whom the session was opened for
	int64_t expiry_time = 0;  // seconds since 1970
	std::string aes_key = {}; // both keys are empty until the client has sent them
	std::string hmac_key = {};
};

// A request whose signature has been checked.
struct ServerCall {
	const std::string& action;
	const Json& body;
	ServerStore& store;
	const Json& settings;                 // content/data/Servers.json
	int64_t now;                          // seconds since 1970, by the device's clock
	std::optional<ServerSession> session; // set if, and only if, the request was encrypted

	std::string text(const char* field) const; // throws MissingData unless the body holds a non-empty string
};

} // namespace platform
