#include "platform/servers/time_server.h"

#include "engine/core/loop.h"
#include "engine/core/main_thread.h"
#include "engine/system/network.h"
#include "engine/values/date.h"

#include <cstdint>
#include <map>
#include <utility>

namespace platform {

namespace {

using engine::NetworkError;

constexpr double LOOK_UP_PATIENCE = 2; // seconds; an unreachable name server can take far longer to fail

std::string make_ntp_reply(engine::Date date)
{
	constexpr int64_t TICKS_PER_SECOND = 10'000'000;
	constexpr size_t TRANSMIT_TIME = 40; // byte offset
	const int64_t ticks = (date - engine::Date(1900, 1, 1, 0, 0, 0, engine::Date::Utc)).ticks;
	const uint64_t timestamp = uint64_t(ticks / TICKS_PER_SECOND) << 32 |
	                           (uint64_t(ticks % TICKS_PER_SECOND) << 32) / TICKS_PER_SECOND;
	std::string reply(48, '\0');
	reply[0] = 0x1C; // version 3, server mode
	reply[1] = 15;   // the least trusted stratum
	for (size_t i = 0; i < 8; ++i) reply[TRANSMIT_TIME + i] = char(timestamp >> (56 - 8 * i));
	return reply;
}

// Talks to the stand-in, or passes everything on to a real socket, depending on the address it connects to.
class Socket : public engine::UdpSocket {
public:
	explicit Socket(std::unique_ptr<UdpSocket> real) : m_real(std::move(real)) {}

	void connect(const std::string& address, int port, Done done) override
	{
		if (address != TIME_SERVER_STAND_IN) return m_real->connect(address, port, std::move(done));
		m_real.reset();
		answer([done] { done({}); });
	}

	void send(const std::string& data, Done done) override
	{
		if (m_real) return m_real->send(data, std::move(done));
		answer([done] { done({}); });
	}

	void receive(float timeout_seconds, Received done) override
	{
		if (m_real) return m_real->receive(timeout_seconds, std::move(done));
		answer([done] { done({}, make_ntp_reply(engine::Date::utc_now())); });
	}

private:
	void answer(std::function<void()> callback)
	{
		engine::call_on_main_thread([lifetime = std::weak_ptr(m_lifetime), callback = std::move(callback)] {
			if (!lifetime.expired()) callback();
		});
	}

	std::unique_ptr<UdpSocket> m_real;
	std::shared_ptr<bool> m_lifetime = std::make_shared<bool>();
};

using Addresses = std::vector<std::string>;

// A host lookup that is answered once: by the real network, or without it when that takes too long.
struct LookUp {
	engine::Network::Found done;
	std::shared_ptr<Addresses> real_addresses; // those last found for the host; a failed lookup keeps them
	double deadline = 0;                       // unscaled seconds of the loop

	void finish()
	{
		if (!done) return;
		Addresses addresses = *real_addresses;
		addresses.emplace_back(TIME_SERVER_STAND_IN);
		std::exchange(done, nullptr)({}, addresses);
	}
};

void finish_at_deadline(std::shared_ptr<LookUp> look_up)
{
	engine::call_on_main_thread([look_up] {
		if (engine::Loop::current().time().unscaled_now >= look_up->deadline) look_up->finish();
		if (look_up->done) finish_at_deadline(look_up);
	});
}

class NetworkWithStandIn : public engine::Network {
public:
	explicit NetworkWithStandIn(Network& real) : m_real(real) {}

	void look_up(const std::string& host, Found done) override
	{
		std::shared_ptr<Addresses>& real_addresses = m_real_addresses[host];
		if (!real_addresses) real_addresses = std::make_shared<Addresses>();
		const auto look_up = std::make_shared<LookUp>(std::move(done), real_addresses);
		if (host != TIME_SERVER_STAND_IN) {
			look_up->deadline = engine::Loop::current().time().unscaled_now + LOOK_UP_PATIENCE;
			m_real.look_up(host, [look_up](const NetworkError&, const Addresses& addresses) {
				if (!addresses.empty()) *look_up->real_addresses = addresses;
				look_up->finish();
			});
		}
		finish_at_deadline(look_up);
	}

	std::unique_ptr<engine::UdpSocket> open_udp(int buffer_size) override
	{
		return std::make_unique<Socket>(m_real.open_udp(buffer_size));
	}

private:
	Network& m_real;
	std::map<std::string, std::shared_ptr<Addresses>> m_real_addresses; // by host
};

} // namespace

void use_time_server_stand_in()
{
	static std::unique_ptr<NetworkWithStandIn> s_network;
	if (&engine::Network::instance() == s_network.get()) return;
	s_network = std::make_unique<NetworkWithStandIn>(engine::Network::instance());
	engine::Network::replace(s_network.get());
}

} // namespace platform
