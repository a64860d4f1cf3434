/*
 * Runs blocking lookups and waits on detached threads and hands the results to the main thread as
 * queued callbacks. A socket and the threads that wait on it share a Connection, which closes the
 * descriptor when the last of them lets go. Destroying the socket clears its open flag, which ends
 * the wait and silences callbacks that are still queued. connect() comes before send() and
 * receive(), since it creates the descriptor. Failures take the form of an errno value with a
 * text, whatever call they came from.
 */
#include "engine/system/network.h"

#include "engine/core/main_thread.h"

#include <atomic>
#include <cerrno>
#include <chrono>
#include <cstring>
#include <netdb.h>
#include <poll.h>
#include <sys/socket.h>
#include <system_error>
#include <thread>
#include <unistd.h>

#if __has_feature(address_sanitizer)
// Glibc frees what a thread's last lookup allocated only when that thread has all but ended. A program that
// exits in that instant has no leak, but the sanitizer reports one.
extern "C" const char* __lsan_default_suppressions() { return "leak:__res_context_send"; }
#endif

namespace engine {

namespace {

using Clock = std::chrono::steady_clock;

NetworkError system_error(int code) { return {code, std::strerror(code)}; }
// Reads errno, so nothing may come between the system call and this one.
NetworkError result_of(bool succeeded) { return succeeded ? NetworkError{} : system_error(errno); }

struct AddressList {
	addrinfo* first = nullptr;
	~AddressList()
	{
		if (first) freeaddrinfo(first);
	}
};

NetworkError find_addresses(const char* host, const char* port, int flags, AddressList& list)
{
	addrinfo wanted = {};
	// Without a socket type, getaddrinfo() lists an address once for each type, and look_up()
	// would report duplicates.
	wanted.ai_socktype = SOCK_DGRAM;
	wanted.ai_flags = flags;
	const int error = getaddrinfo(host, port, &wanted, &list.first);
	if (error == 0) return {};
	// EAI_SYSTEM means that the cause is in errno. Other codes are not errno values, so they are
	// mapped to one while the text keeps the detail.
	if (error == EAI_SYSTEM) return system_error(errno);
	return {flags & AI_NUMERICHOST ? EAFNOSUPPORT : EHOSTUNREACH, gai_strerror(error)};
}

NetworkError look_up_and_wait(const std::string& host, std::vector<std::string>& addresses)
{
	AddressList list;
	const NetworkError error = find_addresses(host.c_str(), nullptr, 0, list);
	for (const addrinfo* entry = list.first; entry; entry = entry->ai_next) {
		char text[NI_MAXHOST];
		if (getnameinfo(entry->ai_addr, entry->ai_addrlen, text, sizeof text, nullptr, 0, NI_NUMERICHOST) ==
		    0)
			addresses.push_back(text);
	}
	return error;
}

// Runs blocking work on a new thread; returns false if none can be started. The work passes its callback to
// the main thread, so that the callback's captures are destroyed there.
template<class F> bool run_aside(F work)
{
	try {
		std::thread(std::move(work)).detach();
		return true;
	} catch (const std::system_error&) {
		return false;
	}
}

// Shared by the socket and its waiting thread, so that the descriptor is not reused while that thread runs.
struct Connection {
	int number = -1;
	std::atomic<bool> is_open = true;
	~Connection()
	{
		if (number >= 0) close(number);
	}
};

NetworkError wait_for_datagram(const Connection& connection, Clock::time_point end, std::string& data)
{
	// Larger than the largest UDP payload, so recv() cannot cut a datagram short.
	char datagram[65536];
	while (connection.is_open) {
		// Rounded up, so 0.4 ms left waits 1 ms instead of counting as a timeout.
		const auto left = std::chrono::ceil<std::chrono::milliseconds>(end - Clock::now()).count();
		if (left <= 0) return system_error(ETIMEDOUT);
		pollfd waiting = {connection.number, POLLIN, 0};
		if (poll(&waiting, 1, int(left)) <= 0) continue;
		// poll() can report a datagram that the system then drops for a bad checksum. MSG_DONTWAIT
		// turns this into EAGAIN and another round instead of a wait without a deadline.
		const ssize_t count = recv(connection.number, datagram, sizeof datagram, MSG_DONTWAIT);
		// 0 is a valid empty datagram, not the end of a stream.
		if (count >= 0) {
			data.assign(datagram, size_t(count));
			return {};
		}
		if (errno != EAGAIN && errno != EINTR) return system_error(errno);
	}
	return {};
}

class SystemUdpSocket : public UdpSocket {
public:
	explicit SystemUdpSocket(int buffer_size) : m_buffer_size(buffer_size) {}
	~SystemUdpSocket() override
	{
		// Cleared before the shutdown, so that the woken thread finds it false and stops.
		m_connection->is_open = false;
		shutdown(m_connection->number, SHUT_RDWR); // wakes a thread blocked on the socket
	}

	void connect(const std::string& address, int port, Done done) override
	{
		answer(std::move(done), connect_now(address, port));
	}

	void send(const std::string& data, Done done) override
	{
		const ssize_t sent =
		    ::send(m_connection->number, data.data(), data.size(), MSG_DONTWAIT | MSG_NOSIGNAL);
		answer(std::move(done), result_of(sent >= 0));
	}

	void receive(float timeout_seconds, Received done) override
	{
		// The deadline is fixed here, so the time that the thread takes to start counts too. 2.5
		// seconds become 2500 ms.
		const auto end = Clock::now() + std::chrono::milliseconds(int64_t(timeout_seconds * 1000));
		const bool is_started = run_aside([connection = m_connection, end, done]() mutable {
			std::string data;
			const NetworkError error = wait_for_datagram(*connection, end, data);
			call_on_main_thread([connection, error, data = std::move(data), done = std::move(done)] {
				if (connection->is_open) done(error, data);
			});
		});
		if (!is_started) answer([done](const NetworkError& error) { done(error, {}); }, system_error(EAGAIN));
	}

private:
	NetworkError connect_now(const std::string& address, int port)
	{
		AddressList list;
		const int numbers_only = AI_NUMERICHOST | AI_NUMERICSERV; // never asks the network
		if (NetworkError error =
		        find_addresses(address.c_str(), std::to_string(port).c_str(), numbers_only, list))
			return error;
		Connection& connection = *m_connection;
		// The descriptor stays set even if ::connect() fails below, so another attempt needs a new
		// socket object.
		if (connection.number >= 0) return system_error(EISCONN);
		connection.number = socket(list.first->ai_family, SOCK_DGRAM | SOCK_CLOEXEC, 0);
		if (connection.number < 0) return system_error(errno);
		for (const int buffer : {SO_SNDBUF, SO_RCVBUF})
			setsockopt(connection.number, SOL_SOCKET, buffer, &m_buffer_size, sizeof m_buffer_size);
		return result_of(::connect(connection.number, list.first->ai_addr, list.first->ai_addrlen) == 0);
	}

	void answer(Done done, const NetworkError& error)
	{
		call_on_main_thread([connection = m_connection, done = std::move(done), error] {
			if (connection->is_open) done(error);
		});
	}

	std::shared_ptr<Connection> m_connection = std::make_shared<Connection>();
	int m_buffer_size;
};

class SystemNetwork : public Network {
public:
	void look_up(const std::string& host, Found done) override
	{
		const bool is_started = run_aside([host, done]() mutable {
			std::vector<std::string> addresses;
			const NetworkError error = look_up_and_wait(host, addresses);
			call_on_main_thread([error, addresses, done = std::move(done)] { done(error, addresses); });
		});
		if (!is_started) call_on_main_thread([done] { done(system_error(EAGAIN), {}); });
	}

	std::unique_ptr<UdpSocket> open_udp(int buffer_size) override
	{
		return std::make_unique<SystemUdpSocket>(buffer_size);
	}
};

Network* s_replacement = nullptr;

} // namespace

Network& Network::instance()
{
	static Network& real = *new SystemNetwork; // never freed: threads of it may outlast the end of main
	// Checked at each call, so replace() affects the next one; sockets that are already open keep
	// their implementation. The replacement is not owned.
	return s_replacement ? *s_replacement : real;
}

void Network::replace(Network* network) { s_replacement = network; }

} // namespace engine
