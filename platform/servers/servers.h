// The stand-in for our API server and content network. It is an independent peer of the framework's client,
// and shares no code with it.
#pragma once

#include "engine/core/function.h"
#include "engine/system/http.h"
#include "platform/servers/server_call.h"

#include <map>
#include <string>
#include <utility>

namespace platform {

// Requests are routed by their path alone, so the same object can serve any host, also on loopback. Handlers
// run on a worker thread: they may use the call, files and the clock, but nothing of the game or its scene.
class Servers {
public:
	// Addresses whose host ends in this never leave the process.
	static constexpr const char* DOMAIN = ".stand-in";

	// Lets the stand-in answer for DOMAIN. It keeps its state in $TALLOWICK_SERVERS if that is set, so that
	// several programs can share it, and else in "servers" in the data folder.
	static void use_stand_in();
	static Servers& stand_in(); // valid after use_stand_in()

	explicit Servers(std::string folder); // with all services
	engine::HttpReply serve(const engine::HttpRequest& request) const;

	// Returns the reply's data, an object in which no member at any depth is named "key", or throws
	// ServerError.
	using Action = std::function<Json(const ServerCall&)>;
	enum class Access { Anyone, EncryptedOnly };
	// `path` is that of the service's address. An empty name receives every request without an "action"
	// field.
	void add_action(const std::string& path, const std::string& name, Action action,
	                Access access = Access::Anyone);

	// Returns the file's content, or nullopt for "not found". The path comes from outside.
	using Files = std::function<std::optional<std::string>(const std::string& path)>;
	void set_files(Files files) { m_files = std::move(files); } // answers every GET

	// For tests: sees each checked request before its action runs, and may throw ServerError.
	std::function<void(const ServerCall&)> before_action;

private:
	engine::HttpReply serve_call(const engine::HttpRequest& request, const std::string& path) const;

	struct Entry {
		Action action;
		Access access;
	};
	std::string m_folder;
	std::shared_ptr<const Json> m_settings;
	std::map<std::pair<std::string, std::string>, Entry> m_actions; // by path and name
	Files m_files;
};

} // namespace platform
