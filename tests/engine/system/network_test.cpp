#include "engine/core/main_thread.h"
#include "engine/system/network.h"

#include <arpa/inet.h>
#include <chrono>
#include <doctest/doctest.h>
#include <netinet/in.h>
#include <optional>
#include <sys/socket.h>
#include <thread>
#include <unistd.h>

using namespace engine;
using namespace std::chrono_literals;

// Answers one request on the loopback address with these datagrams, each after a pause.
class SmallServer {
public:
	explicit SmallServer(std::vector<std::string> answers, std::chrono::milliseconds pause = 0ms)
	{
		sockaddr_in address = {};
		address.sin_family = AF_INET;
		address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
		socklen_t size = sizeof address;
		REQUIRE(bind(m_socket, reinterpret_cast<sockaddr*>(&address), size) == 0);
		getsockname(m_socket, reinterpret_cast<sockaddr*>(&address), &size);
		port = ntohs(address.sin_port);
		m_thread = std::jthread([this, answers, pause] {
			char request[100];
			sockaddr_in from = {};
			socklen_t from_size = sizeof from;
			const ssize_t length = recvfrom(m_socket, request, sizeof request, 0,
			                                reinterpret_cast<sockaddr*>(&from), &from_size);
			if (length <= 0) return;
			received.assign(request, size_t(length));
			for (const std::string& answer : answers) {
				std::this_thread::sleep_for(pause);
				sendto(m_socket, answer.data(), answer.size(), 0, reinterpret_cast<sockaddr*>(&from),
				       from_size);
			}
		});
	}
	~SmallServer()
	{
		shutdown(m_socket, SHUT_RDWR);
		m_thread.join();
		close(m_socket);
	}
	int port = 0;
	std::string received;

private:
	const int m_socket = socket(AF_INET, SOCK_DGRAM | SOCK_CLOEXEC, 0);
	std::jthread m_thread;
};

template<class F> static bool wait_until(F is_done)
{
	for (const auto end = std::chrono::steady_clock::now() + 10s; std::chrono::steady_clock::now() < end;) {
		run_main_thread_work();
		if (is_done()) return true;
		std::this_thread::sleep_for(1ms);
	}
	return false;
}

struct Outcome {
	NetworkError error;
	std::string data;
};

// Sends a request to the port on this machine. Returns the first reply, or the error of the failed step.
static Outcome ask(int port, float timeout)
{
	std::optional<Outcome> outcome;
	const auto fail = [&](const NetworkError& error) {
		if (error) outcome = Outcome{error, {}};
		return bool(error);
	};
	const std::unique_ptr<UdpSocket> socket = Network::instance().open_udp();
	socket->connect("127.0.0.1", port, [&](const NetworkError& error) {
		CHECK(is_main_thread());
		if (fail(error)) return;
		socket->send("what time is it?", [&](const NetworkError& sent) {
			if (fail(sent)) return;
			socket->receive(timeout, [&](const NetworkError& received, const std::string& data) {
				CHECK(is_main_thread());
				outcome = Outcome{received, data};
			});
		});
	});
	CHECK_FALSE(outcome); // callbacks never run inside the call
	REQUIRE(wait_until([&] { return outcome.has_value(); }));
	return *outcome;
}

TEST_CASE("A UDP request receives the first datagram of the reply, or fails when it times out or is refused")
{
	const struct {
		const char* what;
		std::vector<std::string> answers;
		std::chrono::milliseconds pause;
		float timeout; // seconds; long where a reply is expected, so that a busy machine does not miss it
		int error;
		std::string data;
	} cases[] = {
	    {"good", {"12345678"}, 0ms, 10, 0, "12345678"},
	    {"slow and in pieces", {"123", "45678"}, 50ms, 10, 0, "123"},
	    {"empty", {""}, 0ms, 10, 0, ""},
	    {"silent", {}, 0ms, 0.2f, ETIMEDOUT, ""},
	    {"too slow", {"12345678"}, 600ms, 0.2f, ETIMEDOUT, ""},
	};
	for (const auto& c : cases) {
		CAPTURE(c.what);
		SmallServer server(c.answers, c.pause);
		const Outcome outcome = ask(server.port, c.timeout);
		CHECK(outcome.error.code == c.error);
		CHECK(outcome.data == c.data);
		CHECK(server.received == "what time is it?");
	}
	const int free_port = SmallServer({}).port;
	CHECK(ask(free_port, 5).error.code == ECONNREFUSED);
}

TEST_CASE("A destroyed socket calls nobody back, and a socket connects only to numeric addresses")
{
	bool has_answered = false;
	SmallServer server({"12345678"}, 30ms);
	std::unique_ptr<UdpSocket> socket = Network::instance().open_udp();
	socket->connect("127.0.0.1", server.port, [](const NetworkError&) {});
	socket->send("hello", [&](const NetworkError&) { has_answered = true; });
	socket->receive(5, [&](const NetworkError&, const std::string&) { has_answered = true; });
	socket.reset();
	std::this_thread::sleep_for(60ms);
	run_main_thread_work();
	CHECK_FALSE(has_answered);

	int code = 0;
	socket = Network::instance().open_udp();
	socket->connect("localhost", 123, [&](const NetworkError& error) { code = error.code; });
	REQUIRE(wait_until([&] { return code != 0; }));
	CHECK(code == EAFNOSUPPORT);
}

TEST_CASE("Host names are looked up in the background")
{
	for (const auto& [host, is_known] : {std::pair{"localhost", true}, std::pair{"no..such..name", false}}) {
		CAPTURE(host);
		bool is_done = false;
		Network::instance().look_up(
		    host, [&](const NetworkError& error, const std::vector<std::string>& addresses) {
			    CHECK(is_main_thread());
			    CHECK(!error == is_known);
			    CHECK(!addresses.empty() == is_known);
			    for (const std::string& address : addresses)
				    CHECK((address == "127.0.0.1" || address == "::1"));
			    is_done = true;
		    });
		CHECK(wait_until([&] { return is_done; }));
	}
}
