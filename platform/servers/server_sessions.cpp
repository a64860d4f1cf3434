/*
 * Keeps sessions and nonces as rows of two tables, keyed by their secrets. A change loads the
 * whole table, alters it and saves it; the store's lock, held from the first load until the store
 * is destroyed, keeps other programs out in between. A session starts without keys, gets them
 * through save(), and ends by close(), by a new open() for the same owner or by expiry.
 */
#include "platform/servers/server_sessions.h"

#include "engine/system/cryptography.h"

#include <nlohmann/json.hpp>

namespace platform {

static constexpr const char *SESSIONS = "sessions", *NONCES = "nonces";

static std::string make_secret() { return engine::to_hex(engine::random_bytes(24)); }

template<class Predicate> static void erase_rows(Json& table, Predicate is_erased)
{
	for (auto row = table.begin(); row != table.end();)
		row = is_erased(*row) ? table.erase(row) : std::next(row);
}

// The keys are raw bytes, which JSON text cannot hold, so they are stored in hexadecimal.
static Json to_row(const ServerSession& session)
{
	return {{"owner", session.owner},
	        {"expiry_time", session.expiry_time},
	        {"aes_key", engine::to_hex(session.aes_key)},
	        {"hmac_key", engine::to_hex(session.hmac_key)}};
}

ServerSession ServerSessions::open(const std::string& owner)
{
	const ServerSession session{make_secret(), owner, m_now + TOKEN_LIFETIME};
	Json sessions = m_store.load(SESSIONS);
	erase_rows(sessions, [&](const Json& row) { return row.at("owner") == owner; });
	sessions[session.token] = to_row(session);
	m_store.save(SESSIONS, sessions);
	return session;
}

void ServerSessions::save(const ServerSession& session)
{
	Json sessions = m_store.load(SESSIONS);
	sessions[session.token] = to_row(session);
	m_store.save(SESSIONS, sessions);
}

void ServerSessions::close(const std::string& token)
{
	Json sessions = m_store.load(SESSIONS);
	if (sessions.erase(token)) m_store.save(SESSIONS, sessions);
}

ServerSession ServerSessions::find(const std::string& token)
{
	const Json sessions = m_store.load(SESSIONS);
	if (!sessions.contains(token)) throw ServerError{ServerError::TokenInvalid, "Unknown session token."};
	const Json& row = sessions.at(token);
	const auto key = [&](const char* name) { return engine::from_hex(row.value(name, "")).value_or(""); };
	return {token, row.at("owner"), row.at("expiry_time"), key("aes_key"), key("hmac_key")};
}

ServerSession ServerSessions::require(const std::string& token)
{
	ServerSession session = find(token);
	// The session ends at the expiry second itself: opened at 1000, it is refused from 2593000 on.
	if (m_now >= session.expiry_time)
		throw ServerError{ServerError::TokenExpired, "The session has expired."};
	return session;
}

std::string ServerSessions::issue_nonce(const Nonce& purpose)
{
	const std::string nonce = make_secret();
	Json nonces = m_store.load(NONCES);
	// Issuing is what clears away expired nonces that were never redeemed, so they do not pile up.
	erase_rows(nonces, [this](const Json& row) { return m_now >= row.at("expiry_time"); });
	nonces[nonce] = {
	    {"token", purpose.token}, {"action", purpose.action}, {"expiry_time", m_now + NONCE_LIFETIME}};
	m_store.save(NONCES, nonces);
	return nonce;
}

std::optional<ServerSessions::Nonce> ServerSessions::redeem_nonce(const std::string& nonce)
{
	Json nonces = m_store.load(NONCES);
	if (!nonces.contains(nonce)) return {};
	// A copy, since erasing the row would leave a reference dangling.
	const Json row = nonces.at(nonce);
	nonces.erase(nonce);
	m_store.save(NONCES, nonces);
	// Checked after the removal, so an expired nonce is gone as well.
	if (m_now >= row.at("expiry_time")) return {};
	return Nonce{row.at("token"), row.at("action")};
}

} // namespace platform
