// Connections that pass dictionaries between parts of this process, addressed as "mem://name".
#pragma once

#include "framework/net/calls/dispatch.h"

#include <deque>

namespace hadrix {

// To use it, register a prototype: Dispatch::register_handler(std::make_shared<DispatchMemory>()). A send
// reaches every connection, the sender included, and each delivers it in its next update().
class DispatchMemory : public Dispatch {
public:
	DispatchMemory() { URISchemes = {"mem"}; }
	explicit DispatchMemory(const std::string& name);
	~DispatchMemory() override;

	// Returns null if no connection listens under the URI's name.
	std::shared_ptr<Dispatch> clone_and_connect(const engine::Url& uri,
	                                            const std::string& network_name) override;
	std::shared_ptr<Dispatch> clone_and_listen(const engine::Url& uri) override; // null if the name is taken
	bool is_connected() const override { return !m_connections.empty(); }
	void disconnect(std::string_view uri = {}) override; // an empty URI ends every link
	void send(SharedMap data, const std::string& target_channel) override { send(data, target_channel, {}); }
	void send(SharedMap data, ReceiveCallback receive_callback) override { send(data, {}, receive_callback); }
	// The callback is used only if the channel is empty.
	void send(const SharedMap& data, const std::string& target_channel, const ReceiveCallback& callback);
	void update() override;

private:
	struct MemoryMessage {
		std::string Channel;
		ReceiveCallback Callback;
		SharedMap Contents;
	};
	static DispatchMemory* find(const std::string& name);

	static inline std::vector<DispatchMemory*> s_dispatchers; // the named connections, oldest first
	std::deque<MemoryMessage> m_messages;
	std::vector<DispatchMemory*> m_connections;
};

} // namespace hadrix
