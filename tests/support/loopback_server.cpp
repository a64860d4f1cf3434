#include "tests/support/loopback_server.h"

#include "engine/system/languages.h"
#include "tests/support/game_run.h"

#include <chrono>
#include <httplib.h>
#include <thread>

using namespace std::chrono_literals;

struct LoopbackServer::Implementation {
	httplib::Server server;
	std::thread thread;
	std::atomic<bool> is_stopping = false;
};

static engine::HttpRequest convert(const httplib::Request& request, const std::string& authority)
{
	engine::HttpRequest converted{"http://" + authority + request.target, request.method == "POST"};
	for (const auto& [name, value] : request.headers) converted.headers[engine::to_lower(name)] = value;
	converted.body = request.body;
	return converted;
}

// Sends a byte every 10 ms until the client hangs up or the server stops.
static void answer_endlessly(httplib::Response& response, const std::atomic<bool>& is_stopping)
{
	response.set_chunked_content_provider("text/plain", [&](size_t, httplib::DataSink& sink) {
		std::this_thread::sleep_for(10ms);
		return !is_stopping && sink.write(" ", 1);
	});
}

static void answer(httplib::Response& response, engine::HttpReply reply, bool is_cut)
{
	response.status = reply.status;
	const std::string type = reply.headers["content-type"];
	reply.headers.erase("content-type");
	for (const auto& [name, value] : reply.headers) response.set_header(name, value);
	if (!is_cut) return response.set_content(reply.body, type);
	response.set_content_provider(reply.body.size(), type,
	                              [body = reply.body](size_t, size_t, httplib::DataSink& sink) {
		                              sink.write(body.data(), body.size() / 2);
		                              return false;
	                              });
}

LoopbackServer::LoopbackServer(engine::LocalHosts::Host host)
    : m_implementation(std::make_unique<Implementation>())
{
	const auto serve = [this, host](const httplib::Request& request, httplib::Response& response) {
		while (fault == Fault::Stall && !m_implementation->is_stopping) std::this_thread::sleep_for(10ms);
		if (fault == Fault::Endless) return answer_endlessly(response, m_implementation->is_stopping);
		answer(response, host(convert(request, m_authority)), fault == Fault::Cut);
	};
	httplib::Server& server = m_implementation->server;
	server.Get(".*", serve).Post(".*", serve);
	m_authority = "127.0.0.1:" + std::to_string(server.bind_to_any_port("127.0.0.1"));
	m_implementation->thread = std::thread([&server] { server.listen_after_bind(); });
	while (!server.is_running()) std::this_thread::sleep_for(1ms);
}

LoopbackServer::~LoopbackServer() { stop(); }

void LoopbackServer::stop()
{
	if (m_implementation->is_stopping.exchange(true)) return;
	m_implementation->server.stop();
	m_implementation->thread.join();
}

void run_in_real_time_until(const std::function<bool()>& condition)
{
	run_until([&] {
		if (condition()) return true;
		std::this_thread::sleep_for(16ms);
		return false;
	});
}
