#include "engine/ui/label.h"
#include "engine/ui/touch/button.h"
#include "framework/runtime/device/framework_settings.h"
#include "framework/services/session/network_state_manager.h"
#include "game/hud/bars/hud.h"
#include "game/hud/bars/hud_bottom.h"
#include "game/hud/screens/screen_map.h"
#include "game/hud/screens/screen_menu.h"
#include "game/rewards/wheel/screen_fortune_wheel.h"
#include "tests/game/shop/shop_screen_fixture.h"

#include <set>

using namespace game;

static constexpr double EVENT_DELAY = 12; // seconds until the game has noticed a change of the connection

static void go_offline()
{
	hadrix::FrameworkSettings::Instance().m_time_servers.clear(); // so that it does not reconnect
	hadrix::NetworkStateManager::debug_disconnect();
}

static ScreenBase* reopen(std::string_view screen)
{
	ScreenManager::go_back_to(ScreenManager::home_screen(), {UISource::DebugMenu});
	run_for(1);
	ScreenManager::show(screen, {UISource::DebugMenu});
	run_for(2);
	REQUIRE(ScreenManager::get_active());
	return ScreenManager::get_active();
}

// Describes the visible texts and buttons, without the countdowns.
static std::multiset<std::string> describe(const ScreenBase* screen)
{
	std::multiset<std::string> parts;
	for (const auto* const button : screen->object().all_in_children<engine::UIButton>(false))
		parts.insert(button->describe());
	for (const auto* const label : screen->object().all_in_children<engine::UILabel>(false))
		if (label->text().find(':') == std::string::npos)
			parts.insert(label->describe() + " " + label->text());
	return parts;
}

TEST_CASE("connection: a screen that is open when it comes or goes looks as if it were opened afterwards")
{
	GameFolder().play([] {
		run_to_habitat();
		shop::reach_level(20);
		ProductManager::set_IsShopUnlocked(true);
		CurrencyManager::set_amount(CurrencyType::TokenFortuneWheel, 0, CurrencySource::Debug);
		// The shop is first, because the store sends its prices once.
		for (const std::string_view name :
		     {ScreenShop::CLASS_NAME, ScreenFortuneWheel::CLASS_NAME, ScreenMenu::CLASS_NAME}) {
			CAPTURE(std::string(name));
			const std::multiset<std::string> offline = describe(reopen(name));
			go_online();
			run_until(&hadrix::IAPManager::IsInitialized);
			run_for(EVENT_DELAY);
			const std::multiset<std::string> online = describe(ScreenManager::get_active());
			CHECK(online != offline);
			CHECK(online == describe(reopen(name)));
			go_offline();
			run_for(EVENT_DELAY);
			const std::multiset<std::string> offline_again = describe(ScreenManager::get_active());
			CHECK(offline_again != online);
			CHECK(offline_again == describe(reopen(name)));
		}
	});
}

TEST_CASE(
    "connection: a tap on the open shop just after its prices have come reaches nothing that they moved")
{
	GameFolder().play([] {
		run_to_habitat();
		shop::reach_level(20);
		ProductManager::set_IsShopUnlocked(true);
		const engine::UIButton* const button =
		    find_button(reopen(ScreenShop::CLASS_NAME), "on_purchase_click");
		REQUIRE(button);
		const engine::Vec2 place = Player::place_of(button->object());
		go_online();
		run_until(&hadrix::IAPManager::IsInitialized);
		Player::step();
		Player::click(place);
		CHECK_FALSE(UIManager::IsPurchasePending());
		run_for(1);
		Player::click(place);
		CHECK(UIManager::IsPurchasePending()); // of gems, which came with their prices
	});
}

TEST_CASE("connection: a tap on a tab just after the open shop's prices have come leads to its page")
{
	GameFolder().play([] {
		run_to_habitat();
		ProductManager::set_IsShopUnlocked(true);
		reopen(ScreenShop::CLASS_NAME);
		go_online();
		run_until(&hadrix::IAPManager::IsInitialized);
		tap(HUD::Bottom(), "on_map_click", /*seconds=*/1);
		CHECK(ScreenManager::is_active<ScreenMap>());
	});
}
