// A late save, online and with every feature on: the time to start, each screen's frames, and the memory.
#include "app/program.h"
#include "benchmarks/bench.h"
#include "benchmarks/running_game.h"
#include "engine/core/loop.h"
#include "engine/render/atlas.h"
#include "engine/render/screen.h"
#include "engine/ui/root.h"
#include "framework/runtime/device/framework_settings.h"
#include "game/animals/animal.h"
#include "game/animals/animal_manager.h"
#include "game/animals/habitats/habitat_manager.h"
#include "game/app/main.h"
#include "game/economy/player/player_manager.h"
#include "game/economy/wallet/currency_manager.h"
#include "game/enums/currency_source.h"
#include "game/enums/ui_source.h"
#include "game/save/save_system.h"
#include "game/shop/product_manager.h"
#include "game/ui/base/screen_base.h"
#include "game/ui/managers/popup_manager.h"
#include "game/ui/managers/screen_manager.h"
#include "game/ui/managers/ui_manager.h"
#include "platform/servers/time_server.h"
#include "tests/support/simulated_player.h"

#include <chrono>
#include <cstdio>
#include <fstream>
#include <sys/wait.h>
#include <thread>
#include <unistd.h>

using namespace game;
using engine::Loop;

static double resident_megabytes()
{
	double total_pages = 0, resident_pages = 0;
	std::ifstream("/proc/self/statm") >> total_pages >> resident_pages;
	return resident_pages * double(sysconf(_SC_PAGESIZE)) / (1 << 20);
}

// Each launch of the game needs a process of its own.
static void launch(void (*script)())
{
	std::fflush(nullptr);
	if (const pid_t child = fork()) {
		int status = -1;
		waitpid(child, &status, 0);
		if (status != 0) std::fprintf(stderr, "The game crashed; the figures below mean nothing.\n");
		return;
	}
	hadrix::FrameworkSettings::Instance().m_time_servers = {platform::TIME_SERVER_STAND_IN};
	script();
	Loop::current().quit();
	Loop::current().close();
	SaveSystem::finish_writing();
	std::fflush(nullptr);
	_exit(0);
}

static void make_late_save()
{
	constexpr int32_t LEVEL = 39;
	Program::start();
	SimulatedPlayer player(1);
	while (!Program::advance_to_habitat()) step_frame();
	PlayerManager::set_Level(LEVEL);
	CurrencyManager::add_amount(CurrencyType::XP, PlayerManager::get_xp_requirement(LEVEL),
	                            CurrencySource::Debug);
	PlayerManager::refresh();
	ProductManager::set_IsShopUnlocked(true);
	AnimalManager::set_IsEvolutionUnlocked(true);
	fill_habitats();
	player.play(600); // answers the announcements, and fills the board
}

// At the pace of a window, so that the threads that load and paint get their real share.
static void measure_start(engine::Screen& screen)
{
	using Clock = std::chrono::steady_clock;
	const Clock::time_point start = Clock::now();
	Program::start();
	const auto seconds_until = [&](bool (*condition)()) {
		for (Clock::time_point due = Clock::now(); !condition(); std::this_thread::sleep_until(due)) {
			due = std::max(due + std::chrono::microseconds(16'667), Clock::now());
			screen.begin_frame();
			step_frame();
			Loop::current().root().in_children<engine::UIRoot>()->draw_panels(screen);
		}
		return std::chrono::duration<double>(Clock::now() - start).count();
	};
	const double shown = seconds_until([] { return Main::IsGameInitialized() && !UIManager::IsLoading(); });
	std::printf("The loading picture has gone after %.2f s (at most 2); the start-up ends after %.2f s\n",
	            shown, seconds_until(&Main::IsGamePlayable));
}

// Uses the back key, because an offer for a candy box that is only dismissed would come back at once.
static void close_popups(engine::Screen& screen)
{
	do {
		PopupManager::navigate_backwards();
		run_frames(screen, 60);
	} while (PopupManager::is_any_active());
}

static void measure_screens()
{
	engine::Date::set_utc_now(engine::Date::parse("2027-01-04T08:12:00Z"));
	engine::Screen screen(720, 1280);
	screen.atlas().make_sprites_in_background(); // as a window does
	measure_start(screen);
	const FrameTimes first_seconds = run_frames(screen, 600);
	std::printf("The first ten seconds, with their server calls: the worst frame %.3f ms\n",
	            first_seconds.worst());

	std::printf("%-26s %8s %12s %12s\n", "ms a frame", "median", "1 in 100 (1)", "worst (8)");
	for (const char* name :
	     {"ScreenHabitat", "ScreenMap", "ScreenShop", "ScreenAnimalInventory", "ScreenAnimalInfo",
	      "ScreenFortuneWheel", "ScreenAnimalGacha", "ScreenFestivalLauncher", "ScreenFestivalObjectives",
	      "ScreenMenu", "ScreenSettings", "ScreenUserFeedback"}) {
		close_popups(screen);
		Arguments arguments{UISource::DebugMenu};
		if (name == std::string_view("ScreenAnimalInfo"))
			arguments = {HabitatManager::get_animals(HabitatManager::ActiveHabitatType()).front(),
			             UISource::DebugMenu};
		const FrameTimes times = run_frames(screen, 1200, [&](int frame) {
			if (frame == 0) ScreenManager::show(name, arguments);
		});
		std::printf("%-26s %8.3f %12.3f %12.3f%s\n", name, times.median(), times.percentile_99(),
		            times.worst(), ScreenManager::is_active(name) ? "" : "   (did not stay open)");
	}
	std::printf("Memory after all screens: %.0f MB (at most 200)\n", resident_megabytes());
}

static void measure_growth()
{
	Program::start();
	SimulatedPlayer player(1);
	std::printf("Memory after each of ten hours of play, in MB:");
	for (int hour = 1; hour <= 10; ++hour) {
		player.play(3600);
		std::printf(" %.1f", resident_megabytes());
	}
	std::printf("\n");
}

BENCH(late_game)
{
	const BenchFolder folder;
	for (const auto script : {make_late_save, measure_screens, measure_growth}) launch(script);
}
