// Server calls in the running game: what they cost the main thread, from sending to the last reply.
#include "app/program.h"
#include "benchmarks/bench.h"
#include "benchmarks/running_game.h"
#include "engine/core/loop.h"
#include "engine/system/http.h"
#include "framework/accounts/accounts_manager.h"
#include "framework/accounts/qv_cloud_save_manager.h"
#include "framework/iap/iap_receipt_validator.h"
#include "framework/iap/iap_records.h"
#include "framework/runtime/device/framework_settings.h"
#include "platform/servers/time_server.h"

#include <cstdio>

using namespace hadrix;

// The stand-in's thread is given time between the frames, so every reply arrives in the next one.
static void measure(const char* name, const std::function<void()>& send)
{
	FrameTimes times;
	for (int frame = 0; frame < 30; ++frame) {
		const double start = processor_milliseconds();
		if (frame == 0) send();
		step_frame();
		times.add(processor_milliseconds() - start);
		engine::LocalHosts::wait_until_idle();
	}
	std::printf("%s: the worst frame %.3f ms (at most 2)\n", name, times.worst());
}

BENCH(calls)
{
	const BenchFolder folder;
	FrameworkSettings::Instance().m_time_servers = {platform::TIME_SERVER_STAND_IN};
	game::Program::start();
	while (!game::Program::advance_to_habitat()) step_frame();
	for (int frame = 0; frame < 600; ++frame) { // until the services have started
		step_frame();
		engine::LocalHosts::wait_until_idle();
	}

	AccountsManager& accounts = AccountsManager::Instance();
	measure("No call", [] {});
	measure("An encrypted call", [&] { accounts.set_display_name("Ada"); });
	measure("A token renewal", [&] { accounts.renew_token(); });
	measure("A logout", [&] { accounts.logout(); });
	measure("A login with its key exchange", [&] { accounts.login_with_credentials(accounts.Account()); });
	measure("A receipt", [] { IAPReceiptValidator::send({"gems", "order"}, [](auto) {}); });
	measure("Posting a patch",
	        [] { QVCloudSaveManager::post_state("player", "type", std::string(2000, 'A')); });
	measure("Loading a header", [] { QVCloudSaveManager::load_header("player", {}); });
	engine::Loop::current().close();
}
