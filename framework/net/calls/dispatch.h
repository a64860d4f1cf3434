// Connections that carry dictionaries. The scheme of a URI selects the class that serves it.
#pragma once

#include "engine/core/function.h"
#include "engine/system/http.h"
#include "engine/values/value.h"
#include "framework/net/calls/qv_server_call.h"

#include <map>
#include <memory>
#include <string>
#include <vector>

namespace hadrix {

// Only DispatchQVServer ("qv" and "qvs") is registered at the start. Main thread only.
class Dispatch : public std::enable_shared_from_this<Dispatch> {
public:
	using DispatchCallback = std::function<void(const std::string& connection_name, const engine::ValueMap&)>;
	using ReceiveCallback = std::function<void(const engine::ValueMap& result)>;

	static void register_handler(std::shared_ptr<Dispatch> prototype);
	// Both return null if the URI is malformed or no handler accepts it.
	static std::shared_ptr<Dispatch> connect(std::string_view uri, const std::string& network_name = {});
	static std::shared_ptr<Dispatch> listen(std::string_view uri);
	// A channel has one callback of each kind. An empty channel name means "default".
	static void set_receive_callback(DispatchCallback callback, const std::string& channel = {});
	static void set_error_callback(DispatchCallback callback, const std::string& channel = {});

	virtual ~Dispatch() = default;
	virtual std::shared_ptr<Dispatch> clone_and_connect(const engine::Url& uri,
	                                                    const std::string& network_name) = 0;
	virtual std::shared_ptr<Dispatch> clone_and_listen(const engine::Url& uri) = 0;
	virtual bool is_connected() const = 0;
	virtual void disconnect(std::string_view uri = {}) = 0;
	virtual void send(SharedMap data, const std::string& target_channel) = 0;
	virtual void send(SharedMap data, ReceiveCallback receive_callback) = 0;
	virtual void update() = 0;

	// Controls configure every later send of this connection. An empty value removes the control.
	virtual void set_control(const std::string& key, engine::Value value);
	virtual void clear_controls() { m_controls.clear(); }

	std::string NetworkName;
	std::vector<std::string> URISchemes;

protected:
	// Passes the contents to the channel's receive callback. Returns false if it has none.
	bool call(const engine::ValueMap& contents, const std::string& target_channel) const;
	// Returns the control's value, or an empty one. It stays valid when the control is replaced.
	std::shared_ptr<engine::Value> control(const std::string& key) const;

private:
	static std::vector<std::shared_ptr<Dispatch>>& handlers();
	static Dispatch* find_handler(const engine::Url& uri);

	static inline std::map<std::string, DispatchCallback> s_callbacks;
	static inline std::map<std::string, DispatchCallback> s_error_callbacks;
	std::map<std::string, std::shared_ptr<engine::Value>> m_controls;
};

} // namespace hadrix
