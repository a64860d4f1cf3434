// A real HTTP server on the loopback address, for tests of what goes through the network.
#pragma once

#include "engine/core/function.h"
#include "engine/system/http.h"

#include <atomic>
#include <memory>
#include <string>

class LoopbackServer {
public:
	enum class Fault {
		None,
		Stall,   // accepts the request and never answers
		Cut,     // closes the connection in the middle of the body
		Endless, // sends one byte after the other and never ends the body
	};

	// `host` runs on the server's thread: LoopbackServer server(serve_normally) serves the stand-in.
	explicit LoopbackServer(engine::LocalHosts::Host host);
	~LoopbackServer();

	const std::string& authority() const { return m_authority; } // "127.0.0.1:PORT"
	void stop();                                                 // connections are refused from now on
	std::atomic<Fault> fault = Fault::None;

private:
	struct Implementation;
	std::unique_ptr<Implementation> m_implementation;
	std::string m_authority;
};

// Steps frames at no more than the real rate until the condition holds. Fails the test after 60 seconds.
void run_in_real_time_until(const std::function<bool()>& condition);
