/*
 * Issues one-time nonces bound to the caller's session token and one named action; EncryptedOnly
 * guarantees the session that get_nonce() dereferences without a check.
 */
#include "platform/servers/server_sessions.h"
#include "platform/servers/servers.h"
#include "platform/servers/services.h"

#include <nlohmann/json.hpp>

namespace platform {

static Json get_nonce(const ServerCall& call)
{
	return {{"nonce",
	         ServerSessions(call).issue_nonce({call.session->token, call.text("secure_server_action")})}};
}

void add_core_service(Servers& servers)
{
	servers.add_action("/core", "secure_system/get_nonce", get_nonce, Servers::Access::EncryptedOnly);
}

} // namespace platform
