// Asynchronous host name lookup and UDP. No call blocks the main thread.
#pragma once

#include "engine/core/function.h"

#include <memory>
#include <string>
#include <vector>

namespace engine {

struct NetworkError {
	int code = 0;     // 0, or an errno value such as ENETUNREACH, ECONNREFUSED or ETIMEDOUT
	std::string text; // for the log
	explicit operator bool() const { return code != 0; }
};

// A UDP socket for one peer. Callbacks run later on the main thread, and never after the socket is destroyed.
class UdpSocket {
public:
	using Done = std::function<void(const NetworkError&)>;
	using Received = std::function<void(const NetworkError&, const std::string& data)>;

	virtual ~UdpSocket() = default;
	// Sends no data; success only means that the address is routable. `address` is numeric, as from
	// look_up().
	virtual void connect(const std::string& address, int port, Done done) = 0;
	virtual void send(const std::string& data, Done done) = 0;
	// Receives exactly one datagram. On error the data is empty.
	virtual void receive(float timeout_seconds, Received done) = 0;
};

// The entry point for network access. Tests replace it with a fake.
class Network {
public:
	// Receives numeric IPv4 and IPv6 addresses, on the main thread.
	using Found = std::function<void(const NetworkError&, const std::vector<std::string>& addresses)>;

	virtual ~Network() = default;
	virtual void look_up(const std::string& host, Found done) = 0;
	virtual std::unique_ptr<UdpSocket> open_udp(int buffer_size = 1024) = 0;

	static Network& instance();
	static void replace(Network* network); // null restores the real network
};

} // namespace engine
