// The shop at its longest, in the running game: what opening and scrolling it cost before a frame is
// presented.
#include "app/program.h"
#include "benchmarks/bench.h"
#include "engine/core/date.h"
#include "engine/core/loop.h"
#include "engine/input/input.h"
#include "engine/render/atlas.h"
#include "engine/render/screen.h"
#include "engine/system/files.h"
#include "engine/ui/root.h"
#include "framework/iap/iap_manager.h"
#include "framework/runtime/device/framework_settings.h"
#include "game/economy/player/player_manager.h"
#include "game/habitat_ui/habitat/screen_habitat.h"
#include "game/shop/product_manager.h"
#include "game/shop/ui/screen/screen_shop.h"
#include "game/ui/managers/popup_manager.h"
#include "game/ui/managers/screen_manager.h"
#include "platform/servers/time_server.h"

#include <algorithm>
#include <chrono>
#include <cmath>
#include <cstdio>
#include <cstdlib>
#include <thread>
#include <vector>

using namespace game;
using engine::Loop;

// Runs `count` frames, each after `prepare`, and returns their times in milliseconds, the shortest first.
template<class Prepare>
static std::vector<double> run_frames(engine::Screen& screen, int count, Prepare prepare)
{
	engine::UIRoot& root = *Loop::current().root().in_children<engine::UIRoot>();
	std::vector<double> times;
	for (int frame = 0; frame < count; ++frame) {
		screen.begin_frame();
		const double start = processor_milliseconds();
		prepare(frame);
		engine::Date::set_utc_now(engine::Date::utc_now().add_seconds(1 / 60.0));
		Loop::current().step(1 / 60.f);
		root.draw_panels(screen);
		times.push_back(processor_milliseconds() - start);
		std::this_thread::sleep_for(std::chrono::milliseconds(2)); // for the threads that load and paint
	}
	std::ranges::sort(times);
	return times;
}

template<class T> static double measure_opening(engine::Screen& screen)
{
	const auto open = [](int frame) {
		if (frame == 0) ScreenManager::show<T>({UISource::DebugMenu});
	};
	return run_frames(screen, 120, open).back();
}

BENCH(shop)
{
	char folder[] = "/tmp/shop_bench.XXXXXX";
	if (!mkdtemp(folder)) return;
	setenv("SDL_VIDEODRIVER", "dummy", 0);
	engine::set_data_folder(folder);
	hadrix::FrameworkSettings::Instance().m_time_servers = {platform::TIME_SERVER_STAND_IN};
	Program::start();
	while (!Program::advance_to_habitat()) Loop::current().step(1 / 60.f);
	engine::Screen screen(720, 1280);
	screen.atlas().make_sprites_in_background(); // as a window does
	for (int second = 0; second < 30 && !hadrix::IAPManager::IsInitialized(); ++second)
		run_frames(screen, 60, [](int) {});
	SaveSystem::set_double("ProfitInfo::MaxProfitPerSecondNoTimedBonusEarth", 4); // puts the coins on sale
	PlayerManager::set_Level(30);
	ProductManager::set_shop_level();
	ProductManager::set_IsShopUnlocked(true);

	const double first = measure_opening<ScreenShop>(screen);
	measure_opening<ScreenHabitat>(screen);
	const double again = measure_opening<ScreenShop>(screen);
	const ScreenShop* const shop = ScreenManager::get<ScreenShop>();
	if (!shop || !shop->get_widget<WidgetShopRow>(ShopCategory::Offerwall) || PopupManager::is_any_active())
		std::printf("The shop is covered or incomplete; the figures below mean nothing.\n");
	std::printf("Opening the shop: the worst frame %.3f ms the first time, %.3f ms later (at most 8)\n",
	            first, again);

	std::vector<double> times;
	for (int swipe = 0; swipe < 12; ++swipe) {
		const float direction = swipe % 4 < 2 ? 1 : -1;
		const std::vector<double> frames = run_frames(screen, 60, [&](int frame) {
			engine::Input& input = engine::Input::current();
			const engine::Vec2 place{0, direction * (float(frame) * 15 - 300)};
			if (frame <= 40) frame == 0 ? input.press(place) : input.move(place);
			if (frame == 41) input.release();
		});
		times.insert(times.end(), frames.begin(), frames.end());
	}
	std::ranges::sort(times);
	std::printf("Scrolling: %.3f ms a frame, one in a hundred above %.3f ms (at most 1), the worst %.3f ms\n",
	            times[times.size() / 2], times[times.size() * 99 / 100], times.back());
	Loop::current().close();
	engine::delete_recursively(folder);
}
