// A network of time servers whose replies a test chooses.
#pragma once

#include "engine/core/loop.h"
#include "engine/core/main_thread.h"
#include "engine/system/network.h"
#include "engine/values/date.h"
#include "framework/runtime/device/framework_settings.h"

#include <cerrno>
#include <deque>
#include <map>

inline void run(double seconds) // in frames of 0.1 seconds
{
	for (int frames = int(seconds * 10 + 0.5); frames > 0; --frames) engine::Loop::current().step(0.1f);
}

// Each valid request removes the first entry of `replies` and receives its datagrams one after another. After
// them, or if there is no entry, receiving times out.
struct FakeTimeServers : engine::Network {
	std::map<std::string, std::vector<std::string>> names; // the addresses of each host
	std::map<std::string, int> errors;                     // of connecting, by address; others can be reached
	std::deque<std::vector<std::string>> replies;
	std::vector<std::string> asked; // the address of each request

	FakeTimeServers()
	{
		hadrix::FrameworkSettings::Instance().m_time_servers = {"time.test"};
		names["time.test"] = {"10.0.0.1"};
		replace(this);
	}
	~FakeTimeServers() override { replace(nullptr); }

	static std::string reply(engine::Date date)
	{
		const uint64_t seconds = uint64_t((date - engine::Date(1900, 1, 1)).ticks / 10'000'000);
		std::string data(48, '\0');
		data[0] = 0x1C;
		data[1] = 2;
		for (int i = 0; i < 4; ++i) data[size_t(40 + i)] = char(seconds >> (24 - 8 * i));
		return data;
	}

	void look_up(const std::string& host, Found done) override
	{
		engine::call_on_main_thread([=, this] { done({}, names[host]); });
	}
	std::unique_ptr<engine::UdpSocket> open_udp(int) override { return std::make_unique<Socket>(*this); }

private:
	struct Socket : engine::UdpSocket {
		explicit Socket(FakeTimeServers& servers) : m_servers(servers) {}
		void later(std::function<void()> work)
		{
			engine::call_on_main_thread([alive = std::weak_ptr(m_alive), work] {
				if (!alive.expired()) work();
			});
		}
		void connect(const std::string& address, int port, Done done) override
		{
			m_address = address;
			const auto error = m_servers.errors.find(address);
			later([=, code = port != 123                       ? EINVAL
			                 : error == m_servers.errors.end() ? 0
			                                                   : error->second] { done({code, "no way"}); });
		}
		void send(const std::string& data, Done done) override
		{
			m_servers.asked.push_back(m_address);
			if (data.size() == 48 && data[0] == 0x1B && !m_servers.replies.empty()) {
				m_replies.assign(m_servers.replies.front().begin(), m_servers.replies.front().end());
				m_servers.replies.pop_front();
			}
			later([=] { done({}); });
		}
		void receive(float timeout_seconds, Received done) override
		{
			if (m_replies.empty())
				return wait(engine::Loop::current().time().unscaled_now + timeout_seconds, done);
			later([=, data = m_replies.front()] { done({}, data); });
			m_replies.pop_front();
		}
		void wait(double end, Received done)
		{
			later([=, this] {
				if (engine::Loop::current().time().unscaled_now < end) return wait(end, done);
				done({ETIMEDOUT, "too late"}, {});
			});
		}
		FakeTimeServers& m_servers;
		std::string m_address;
		std::deque<std::string> m_replies;
		std::shared_ptr<int> m_alive = std::make_shared<int>();
	};
};
