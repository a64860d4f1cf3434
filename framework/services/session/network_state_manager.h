// Tracks network connectivity and fetches the date from public NTP servers.
#pragma once

#include "engine/core/event.h"
#include "engine/core/routine.h"
#include "engine/values/date.h"
#include "framework/runtime/device/device_utilities.h"

#include <map>
#include <memory>
#include <optional>
#include <string>
#include <vector>

namespace engine {
class UdpSocket;
struct NetworkError;
} // namespace engine

namespace hadrix {

// The device counts as connected if a time server is reachable. Only one request runs at a time: a connection
// test or a date query. A query tries one server's addresses until one is reachable; after a timeout the next
// query starts at another address.
class NetworkStateManager {
public:
	static constexpr float TIMEOUT = 3; // seconds
	static constexpr size_t NTP_MESSAGE_SIZE = 48;
	static constexpr int SOCKET_BUFFER_SIZE = 1024;
	static constexpr int UDP_PORT_NUMBER = 123;
	static constexpr size_t SERVER_OFFSET = 40; // byte offset of the transmit timestamp in a reply

	static void initialize();
	static bool IsInitialized() { return s_is_initialized; }
	static bool isConnected() { return s_currently_connected; }
	static DeviceUtilities::NetworkType NetworkType() { return s_network_type; }
	static inline std::optional<bool> DebugConnectedState;

	static inline engine::Event<bool> OnConnectedEvent;
	static inline engine::Event<DeviceUtilities::NetworkType /*old*/, DeviceUtilities::NetworkType>
	    OnNetworkTypeChangedEvent;
	static inline engine::Event<engine::Date> on_date_set_event; // may repeat the previous date

	static void query_network_date(); // raises on_date_set_event if a date is obtained
	static void check_is_connected_changed();
	static void check_network_type_changed();
	static void stop();             // cancels the running request
	static void debug_disconnect(); // reports no connection until the next connection test

	static void parse_ntp_data(const std::string& ntp_data); // reads only the timestamp

private:
	static engine::Routine continuous_check_is_connected_changed_coroutine();
	static engine::Routine continuous_dns_query_coroutine();
	static engine::Routine continuous_connection_test_coroutine();
	static void application_resume_event_listener(bool) { check_is_connected_changed(); }

	static void query_dns_for_ip_addresses(const std::string& hostname);
	static void on_dns_query_complete(const std::string& hostname, const engine::NetworkError& error,
	                                  std::vector<std::string> addresses);
	static void start_request(bool is_connect_test);
	static void connect_async(bool is_connect_test);
	static void on_connected(bool is_connect_test);
	static void receive_reply(double deadline);
	static void on_timeout();
	static void on_socket_exception(const engine::NetworkError& error);
	static void cycle_to_next_ntp_hostname();
	static std::vector<std::string>& current_addresses();

	static inline bool s_is_initialized = false;
	static inline engine::Date s_network_date;
	static inline size_t s_current_ntp_hostname_index = 0;
	static inline size_t s_current_ip_address_index = 0;
	static inline size_t s_failures = 0;
	static inline std::shared_ptr<engine::UdpSocket> s_socket; // socket of the running request
	static inline bool s_dns_query_in_progress = false;
	static inline bool s_ever_queried_dns_successfully = false;
	static inline bool s_currently_connected = false;
	static inline bool s_previously_connected = false;
	static inline auto s_network_type = DeviceUtilities::NetworkType::Invalid;
	static inline std::map<std::string, std::vector<std::string>> s_hostname_to_address_mapping;
};

} // namespace hadrix
