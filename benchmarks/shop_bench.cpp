// The shop at its longest, in the running game: what opening and scrolling it cost before a frame is
// presented.
#include "app/program.h"
#include "benchmarks/bench.h"
#include "benchmarks/running_game.h"
#include "engine/core/loop.h"
#include "engine/input/input.h"
#include "engine/render/atlas.h"
#include "engine/render/screen.h"
#include "framework/iap/iap_manager.h"
#include "framework/runtime/device/framework_settings.h"
#include "game/economy/player/player_manager.h"
#include "game/enums/ui_source.h"
#include "game/habitat_ui/habitat/screen_habitat.h"
#include "game/shop/product_manager.h"
#include "game/shop/ui/screen/screen_shop.h"
#include "game/ui/managers/popup_manager.h"
#include "game/ui/managers/screen_manager.h"
#include "platform/servers/time_server.h"

#include <cstdio>

using namespace game;
using engine::Loop;

template<class T> static double measure_opening(engine::Screen& screen)
{
	const auto open = [](int frame) {
		if (frame == 0) ScreenManager::show<T>({UISource::DebugMenu});
	};
	return run_frames(screen, 120, open).worst();
}

BENCH(shop)
{
	const BenchFolder folder;
	hadrix::FrameworkSettings::Instance().m_time_servers = {platform::TIME_SERVER_STAND_IN};
	engine::Screen screen(720, 1280);
	screen.atlas().make_sprites_in_background(); // as a window does
	Program::start();
	while (!Program::advance_to_habitat()) run_frames(screen, 1);
	run_frames(screen, 600);
	for (int second = 0; second < 30 && !hadrix::IAPManager::IsInitialized(); ++second)
		run_frames(screen, 60);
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

	FrameTimes times;
	for (int swipe = 0; swipe < 12; ++swipe) {
		const float direction = swipe % 4 < 2 ? 1 : -1;
		const FrameTimes frames = run_frames(screen, 60, [&](int frame) {
			engine::Input& input = engine::Input::current();
			const engine::Vec2 place{0, direction * (float(frame) * 15 - 300)};
			if (frame <= 40) frame == 0 ? input.press(place) : input.move(place);
			if (frame == 41) input.release();
		});
		times.add(frames);
	}
	std::printf("Scrolling: %.3f ms a frame, one in a hundred above %.3f ms (at most 1), the worst %.3f ms\n",
	            times.median(), times.percentile_99(), times.worst());
	Loop::current().close();
}
