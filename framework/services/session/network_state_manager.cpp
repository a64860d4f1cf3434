/*
 * Three endless coroutines look up the time servers' addresses, test the connection and report
 * changes of the connected state. Connection tests and date queries share one socket, s_socket,
 * and a non-null s_socket means that a request is running. Both go through start_request and
 * connect_async; a test ends once connected, while a query sends an NTP request, waits for a valid
 * reply, parses it and raises on_date_set_event. Failures move an index through the current
 * server's addresses and then on to the next server. Nothing can be contacted until a first DNS
 * lookup has succeeded.
 */
#include "framework/services/session/network_state_manager.h"

#include "engine/core/log.h"
#include "engine/core/loop.h"
#include "engine/system/languages.h"
#include "engine/system/network.h"
#include "framework/runtime/device/framework_settings.h"
#include "framework/runtime/lifecycle/coroutine_helper.h"
#include "framework/runtime/lifecycle/coroutine_manager.h"
#include "framework/services/session/session_manager.h"

#include <algorithm>
#include <cerrno>
#include <utility>

namespace hadrix {

using engine::Date;
using engine::NetworkError;

static void log(const std::string& text) { engine::log_message("NetworkStateManager: " + text); }

// An outage is logged once, not at every attempt.
static bool s_is_look_up_failure_logged = false;
// Cleared by each successful connection, so that a later outage is logged again.
static bool s_is_unreachable_logged = false;

// std::exchange sets the flag and returns its old value, so the first call logs and later calls
// stay silent until the caller clears the flag.
static void log_once(bool& is_logged, const std::string& text)
{
	if (!std::exchange(is_logged, true)) log(text);
}

static std::string long_text(Date date)
{
	return engine::player_date(date, engine::DateLength::Long) + " " +
	       engine::player_time(date, engine::DateLength::Long);
}

static const std::vector<std::string>& ntp_servers() { return FrameworkSettings::Instance().m_time_servers; }

void NetworkStateManager::initialize()
{
	if (s_is_initialized) return;
	s_is_initialized = true;
	CoroutineManager& manager = CoroutineManager::Instance();
	// The address of a static member serves as a unique owner key for the three coroutines.
	const void* const owner = &s_is_initialized;
	manager.start_coroutine(owner, "continuous_check_is_connected_changed_coroutine",
	                        continuous_check_is_connected_changed_coroutine());
	manager.start_coroutine(owner, "continuous_dns_query_coroutine", continuous_dns_query_coroutine());
	manager.start_coroutine(owner, "continuous_connection_test_coroutine",
	                        continuous_connection_test_coroutine());
	SessionManager::OnApplicationResumeEvent().add<&application_resume_event_listener>();
}

engine::Routine NetworkStateManager::continuous_check_is_connected_changed_coroutine()
{
	for (;;) {
		check_is_connected_changed();
		co_await CoroutineHelper::WAIT_FOR_SECONDS_01;
	}
}

engine::Routine NetworkStateManager::continuous_dns_query_coroutine()
{
	// `next` advances only when a lookup starts. With three servers the order is 0, 1, 2, 0, so in
	// time each server gets its addresses, not just the one in use.
	for (size_t next = 0;;) {
		if (!s_dns_query_in_progress && !ntp_servers().empty())
			query_dns_for_ip_addresses(ntp_servers()[next++ % ntp_servers().size()]);
		// Retries every 10 seconds until a first success, then refreshes every 10 minutes. The
		// delay is chosen right after the lookup starts, so a success that arrives during the wait
		// affects only the next delay.
		co_await engine::after(s_ever_queried_dns_successfully ? 600 : 10);
	}
}

engine::Routine NetworkStateManager::continuous_connection_test_coroutine()
{
	while (!s_ever_queried_dns_successfully) co_await CoroutineHelper::WAIT_FOR_SECONDS_01;
	for (;;) {
		// A running date query is left alone; replacing its socket would drop the reply.
		if (!s_socket) start_request(/*is_connect_test=*/true);
		co_await CoroutineHelper::WAIT_FOR_SECONDS_10;
		check_is_connected_changed();
		check_network_type_changed();
	}
}

void NetworkStateManager::check_is_connected_changed()
{
	if (s_currently_connected == s_previously_connected) return;
	// Stored before the event is raised, so a listener that calls this method again does not raise
	// it twice.
	s_previously_connected = s_currently_connected;
	OnConnectedEvent(s_currently_connected);
}

void NetworkStateManager::check_network_type_changed()
{
	// Going offline counts as a change to Invalid, so listeners hear of it even if the device's
	// network type stays the same.
	const auto type = s_currently_connected ? DeviceUtilities::get_current_network_type()
	                                        : DeviceUtilities::NetworkType::Invalid;
	if (type != s_network_type) OnNetworkTypeChangedEvent(std::exchange(s_network_type, type), type);
}

void NetworkStateManager::debug_disconnect()
{
	s_currently_connected = false;
	stop();
}

void NetworkStateManager::stop() { s_socket.reset(); }

void NetworkStateManager::query_dns_for_ip_addresses(const std::string& hostname)
{
	s_dns_query_in_progress = true;
	// The callback keeps its own copy of the hostname, because it may run after the reference
	// passed in has ended.
	engine::Network::instance().look_up(
	    hostname, [hostname](const NetworkError& error, const std::vector<std::string>& addresses) {
		    on_dns_query_complete(hostname, error, addresses);
	    });
}

// If the lookup found nothing, the previous addresses are kept.
void NetworkStateManager::on_dns_query_complete(const std::string& hostname, const NetworkError& error,
                                                std::vector<std::string> addresses)
{
	// Cleared before the error checks; otherwise one failed lookup would block all later ones.
	s_dns_query_in_progress = false;
	if (error)
		return log_once(s_is_look_up_failure_logged,
		                "on_dns_query_complete: Exception encountered: " + error.text);
	if (addresses.empty())
		return log_once(s_is_look_up_failure_logged,
		                "on_dns_query_complete: Hostname: " + hostname + ", 0 IP addresses returned");
	s_is_look_up_failure_logged = false;
	// Puts IPv6 addresses, recognized by their colon, first and keeps the order within each group:
	// v4a, v6a, v4b becomes v6a, v4a, v4b.
	std::ranges::stable_partition(addresses, [](const std::string& a) { return a.find(':') != a.npos; });
	s_hostname_to_address_mapping[hostname] = std::move(addresses);
	s_ever_queried_dns_successfully = true;
}

// operator[] adds an empty list for a server not yet looked up, so callers see size 0 and need no
// separate check.
std::vector<std::string>& NetworkStateManager::current_addresses()
{
	const std::vector<std::string>& servers = ntp_servers();
	return s_hostname_to_address_mapping[servers.empty() ? std::string()
	                                                     : servers[s_current_ntp_hostname_index]];
}

void NetworkStateManager::cycle_to_next_ntp_hostname()
{
	// The lower bound of 1 avoids a division by zero when no servers are configured.
	s_current_ntp_hostname_index = (s_current_ntp_hostname_index + 1) % std::max(ntp_servers().size(), 1ul);
	s_current_ip_address_index = s_failures = 0;
}

void NetworkStateManager::start_request(bool is_connect_test)
{
	// Retries call connect_async directly, so that this count lasts for the whole request.
	s_failures = 0;
	connect_async(is_connect_test);
}

void NetworkStateManager::connect_async(bool is_connect_test)
{
	const std::vector<std::string>& addresses = current_addresses();
	// True if the server has no addresses yet, or if a new lookup returned a shorter list. The
	// request ends here, and the next one uses the next server: if only the second of two servers
	// was resolved, the first test just switches to it.
	if (s_current_ip_address_index >= addresses.size()) {
		cycle_to_next_ntp_hostname();
		return stop();
	}
	s_socket = engine::Network::instance().open_udp(SOCKET_BUFFER_SIZE);
	s_socket->connect(addresses[s_current_ip_address_index], UDP_PORT_NUMBER,
	                  [is_connect_test](const NetworkError& error) {
		                  error ? on_socket_exception(error) : on_connected(is_connect_test);
	                  });
}

void NetworkStateManager::on_connected(bool is_connect_test)
{
	// Connecting is enough to count as online; no reply is needed, and a later timeout does not
	// change this.
	s_currently_connected = true;
	s_is_unreachable_logged = false;
	if (is_connect_test) return stop();
	std::string request(NTP_MESSAGE_SIZE, '\0');
	request[0] = 0x1B; // NTP version 3, client mode
	s_socket->send(request, [](const NetworkError& error) {
		if (error) return on_socket_exception(error);
		// The deadline is fixed once. A rejected reply after 1 second leaves 2 of the 3 seconds,
		// so stray packets cannot prolong the wait.
		receive_reply(engine::Loop::current().time().unscaled_now + TIMEOUT);
	});
}

static bool is_server_time(const std::string& reply)
{
	constexpr int SERVER = 4;
	// The low three bits of the first byte are the NTP mode. The request's own 0x1B gives 3
	// (client), so an echo of it is rejected, while 0x1C gives 4. The transmit timestamp must have
	// a non-zero byte; if none exists, the search returns npos, which fails the comparison.
	return reply.size() >= NetworkStateManager::NTP_MESSAGE_SIZE && (reply[0] & 7) == SERVER &&
	       reply[1] != 0 && // stratum 0 is a refusal
	       reply.find_first_not_of('\0', NetworkStateManager::SERVER_OFFSET) <
	           NetworkStateManager::NTP_MESSAGE_SIZE;
}

void NetworkStateManager::receive_reply(double deadline)
{
	const double left = deadline - engine::Loop::current().time().unscaled_now;
	s_socket->receive(float(left), [deadline](const NetworkError& error, const std::string& reply) {
		if (error.code == ETIMEDOUT) return on_timeout();
		if (error) return on_socket_exception(error);
		if (!is_server_time(reply)) return receive_reply(deadline); // a valid reply may still follow
		parse_ntp_data(reply);
		// Frees the socket before the event, so a listener can start a new query at once.
		stop();
		on_date_set_event(s_network_date);
	});
}

// Ends the query. The next one uses another address, so that a silent server is not retried forever.
void NetworkStateManager::on_timeout()
{
	stop();
	// With two addresses, a timeout at index 1 gives 2, which moves on to the next server and its
	// address 0.
	if (++s_current_ip_address_index >= current_addresses().size()) cycle_to_next_ntp_hostname();
}

// Tries the server's next address. The device is offline only if all addresses are unreachable, because many
// networks have no IPv6 route.
void NetworkStateManager::on_socket_exception(const NetworkError& error)
{
	const size_t count = current_addresses().size();
	const bool is_unreachable = error.code == ENETUNREACH;
	if (!is_unreachable) log("on_socket_exception: " + error.text);
	// With three addresses, the first two failures lead to a retry and the third ends the request.
	// A count of 0 never gets to the modulo below.
	if (++s_failures < count) {
		s_current_ip_address_index = (s_current_ip_address_index + 1) % count;
		return connect_async(/*is_connect_test=*/false);
	}
	if (is_unreachable) {
		log_once(s_is_unreachable_logged, "Network is unreachable");
		s_currently_connected = false; // the server is not at fault, and is kept
	} else {
		cycle_to_next_ntp_hostname();
	}
	stop();
}

void NetworkStateManager::query_network_date()
{
	log("Querying date from NTP server...");
	// If no request can start, the last received date is raised again, synchronously; if there is
	// none, no event follows.
	if (s_currently_connected && !s_socket) return start_request(/*is_connect_test=*/false);
	log(s_currently_connected ? "Request already in progress! "
	                          : "Cannot contact server without network access. ");
	if (s_network_date.is_none()) return;
	log("Returning last received date of: " + long_text(s_network_date) + " ");
	on_date_set_event(s_network_date);
}

static uint64_t read_number(const std::string& data, size_t at)
{
	uint64_t number = 0;
	// Reads four bytes, most significant first: 0, 0, 1, 2 gives 258. The cast stops bytes from
	// 0x80 up from being sign-extended into the result. The caller ensures that at + 4 is within
	// the data.
	for (size_t i = at; i < at + 4; ++i) number = number << 8 | uint8_t(data[i]);
	return number;
}

// Needs at least 48 bytes unless the data is empty or all zero, in which case the stored date is
// kept. It raises no event; receive_reply does that.
void NetworkStateManager::parse_ntp_data(const std::string& ntp_data)
{
	if (ntp_data.find_first_not_of('\0') == ntp_data.npos) return log("s_ntp_data is empty!");
	const uint64_t seconds = read_number(ntp_data, SERVER_OFFSET);
	const uint64_t fraction = read_number(ntp_data, SERVER_OFFSET + 4);
	// The fraction counts units of 1/2^32 second: 0x80000000 * 1000 >> 32 is 500 ms. 64 bits hold
	// the product without overflow.
	const uint64_t milliseconds = seconds * 1000 + (fraction * 1000 >> 32);
	// NTP seconds count from 1900 and wrap around in 2036.
	const bool is_first_era = seconds >> 31;
	// A set top bit means a count from 1900. Otherwise the counter has wrapped, and 16 seconds
	// means 06:28:32 on 7 February 2036.
	const Date begin =
	    is_first_era ? Date(1900, 1, 1, 0, 0, 0, Date::Utc) : Date(2036, 2, 7, 6, 28, 16, Date::Utc);
	s_network_date = begin + engine::TimeSpan{int64_t(milliseconds) * 10'000};
	log("Server date is " + long_text(s_network_date));
}

} // namespace hadrix
