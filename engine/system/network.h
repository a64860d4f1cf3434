// Names and datagrams of the network. Nothing here lets the main thread wait.
#pragma once

#include "engine/core/function.h"

#include <memory>
#include <string>
#include <vector>

namespace engine {

struct NetworkError {
	int code = 0;     // none, or the system's number: ENETUNREACH, ECONNREFUSED, ETIMEDOUT, EAFNOSUPPORT ...
	std::string text; // for the log
	explicit operator bool() const { return code != 0; }
};

// One conversation with one peer. Every call answers later, on the main thread; once the socket is destroyed,
// nothing answers any more.
class UdpSocket {
public:
	using Done = std::function<void(const NetworkError&)>;
	using Received = std::function<void(const NetworkError&, const std::string& data)>;

	virtual ~UdpSocket() = default;
	// Sends nothing: success says that there is a way to this address (as look-ups give it).
	virtual void connect(const std::string& address, int port, Done done) = 0;
	virtual void send(const std::string& data, Done done) = 0;
	// The next datagram, whole and alone. An error gives no data.
	virtual void receive(float timeout_seconds, Received done) = 0;
};

// The way out of the machine, which tests replace by one of their own.
class Network {
public:
	// Addresses as numbers, IPv6 with colons, IPv4 with dots. Answers on the main thread.
	using Found = std::function<void(const NetworkError&, const std::vector<std::string>& addresses)>;

	virtual ~Network() = default;
	virtual void look_up(const std::string& host, Found done) = 0;
	virtual std::unique_ptr<UdpSocket> open_udp(int buffer_size = 1024) = 0;

	static Network& instance();
	static void replace(Network* network); // none brings the real one back
};

} // namespace engine
