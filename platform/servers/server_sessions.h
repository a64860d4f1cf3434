// The sessions and one-time nonces that the servers' stand-in has issued.
#pragma once

#include "platform/servers/server_call.h"

namespace platform {

class ServerSessions {
public:
	static constexpr int64_t TOKEN_LIFETIME = 30 * 86400; // seconds
	static constexpr int64_t NONCE_LIFETIME = 300;

	ServerSessions(ServerStore& store, int64_t now) : m_store(store), m_now(now) {}
	explicit ServerSessions(const ServerCall& call) : ServerSessions(call.store, call.now) {}

	ServerSession open(const std::string& owner); // without keys; ends the owner's earlier session
	void save(const ServerSession& session);
	void close(const std::string& token);
	// Both throw TokenInvalid for an unknown token. require() also throws TokenExpired.
	ServerSession find(const std::string& token);
	ServerSession require(const std::string& token);

	struct Nonce {
		std::string token;
		std::string action;
	};
	std::string issue_nonce(const Nonce& purpose);
	// Uses up the nonce. Returns nullopt if it was never issued, is used up or has expired.
	std::optional<Nonce> redeem_nonce(const std::string& nonce);

private:
	ServerStore& m_store;
	int64_t m_now;
};

} // namespace platform
