#include "tests/support/servers.h"

using platform::Servers;

void intercept_servers(engine::LocalHosts::Host host)
{
	engine::LocalHosts::set(Servers::DOMAIN, std::move(host));
}

engine::HttpReply serve_normally(const engine::HttpRequest& request)
{
	return Servers::stand_in().serve(request);
}

void cut_off_servers()
{
	intercept_servers(
	    [](const engine::HttpRequest&) { return engine::HttpReply{.error = "Connection refused"}; });
}

void restore_servers()
{
	intercept_servers(serve_normally);
	Servers::stand_in().before_action = nullptr;
}

const std::vector<std::string>& record_actions()
{
	static std::vector<std::string> s_actions;
	s_actions.clear();
	Servers::stand_in().before_action = [](const platform::ServerCall& call) {
		s_actions.push_back(call.action);
	};
	return s_actions;
}

void refuse_action(const std::string& action, platform::ServerError::Code code)
{
	Servers::stand_in().before_action = [action, code](const platform::ServerCall& call) {
		if (call.action == action) throw platform::ServerError{code, "Refused by the test."};
	};
}
