// Watches and disturbs the servers' stand-in of a running game. See loopback_server.h for real HTTP.
#pragma once

#include "engine/core/function.h"
#include "platform/servers/servers.h"

#include <string>
#include <vector>

// From now on, `host` answers in place of the stand-in. It may pass a request on with serve_normally().
void intercept_servers(engine::LocalHosts::Host host);
engine::HttpReply serve_normally(const engine::HttpRequest& request);
void cut_off_servers(); // from now on no request gets a reply
void restore_servers();

// Returns a list to which the action of each later call is added. It replaces Servers::before_action.
const std::vector<std::string>& record_actions();
// From now on the stand-in answers this action with the error. It replaces Servers::before_action.
void refuse_action(const std::string& action, platform::ServerError::Code code);
