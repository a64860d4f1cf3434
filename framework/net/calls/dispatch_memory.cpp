/*
 * Delivers dictionaries inside the process through a static list of named connections. send()
 * queues a message on each of them, and a connection's update() later runs the callbacks. The list
 * and the links between peers are raw pointers that own nothing, so the caller must keep the
 * returned connection, and the destructor removes it from both.
 */
#include "framework/net/calls/dispatch_memory.h"

#include "engine/system/languages.h"

#include <algorithm>
#include <utility>

namespace hadrix {

DispatchMemory::DispatchMemory(const std::string& name) : DispatchMemory()
{
	// find() compares exactly, so a name is found only by its lower-case form.
	NetworkName = engine::to_lower(name);
	s_dispatchers.push_back(this);
}

DispatchMemory::~DispatchMemory()
{
	DispatchMemory::disconnect();
	std::erase(s_dispatchers, this);
}

DispatchMemory* DispatchMemory::find(const std::string& name)
{
	const auto found = std::ranges::find(s_dispatchers, name, &Dispatch::NetworkName);
	return found == s_dispatchers.end() ? nullptr : *found;
}

std::shared_ptr<Dispatch> DispatchMemory::clone_and_listen(const engine::Url& uri)
{
	return find(uri.authority) ? nullptr : std::make_shared<DispatchMemory>(uri.authority);
}

std::shared_ptr<Dispatch> DispatchMemory::clone_and_connect(const engine::Url& uri,
                                                            const std::string& network_name)
{
	DispatchMemory* const listener = find(uri.authority);
	if (!listener) return nullptr;
	const auto connection = std::make_shared<DispatchMemory>(network_name);
	connection->m_connections.push_back(listener);
	// The link is stored on both sides, which lets either end cut it and leave no dangling pointer
	// in the other.
	listener->m_connections.push_back(connection.get());
	return connection;
}

void DispatchMemory::disconnect(std::string_view uri)
{
	const std::optional<engine::Url> named = engine::Url::parse(uri);
	// Iterates over a copy because the body erases from m_connections.
	for (DispatchMemory* const peer : std::vector(m_connections)) {
		// A URI that is not empty but cannot be parsed matches no peer, so it ends no link.
		if (!uri.empty() && (!named || peer->NetworkName != named->authority)) continue;
		std::erase(peer->m_connections, this);
		std::erase(m_connections, peer);
	}
}

void DispatchMemory::send(const SharedMap& data, const std::string& target_channel,
                          const ReceiveCallback& callback)
{
	// The receivers share one map, not copies, so a change the sender makes before their update()
	// is visible to them.
	for (DispatchMemory* const receiver : s_dispatchers)
		receiver->m_messages.push_back({target_channel, callback, data ? data : share({})});
}

void DispatchMemory::update()
{
	// Messages that the callbacks send wait for the next update, so that a reply cannot loop for ever.
	for (const MemoryMessage& message : std::exchange(m_messages, {})) {
		if (!message.Channel.empty())
			call(*message.Contents, message.Channel);
		else if (message.Callback)
			message.Callback(*message.Contents);
	}
}

} // namespace hadrix
