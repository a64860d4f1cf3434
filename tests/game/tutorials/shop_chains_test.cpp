#include "framework/runtime/device/framework_settings.h"
#include "framework/services/session/network_state_manager.h"
#include "game/ads/incentivize_manager.h"
#include "game/enums/currency_source.h"
#include "game/shop/product_manager.h"
#include "game/shop/products/animals/product_animal.h"
#include "game/shop/products/currencies/product_currency_soft.h"
#include "game/shop/ui/products/widget_product_currency_soft.h"
#include "game/shop/ui/screen/screen_shop.h"
#include "game/ui/popups/popup_no_internet.h"
#include "tests/game/animals/egg_fixture.h"
#include "tests/game/tutorials/tutorial_fixture.h"
#include "tests/support/touch.h"

using namespace tutorial_test;

namespace {

// Returns the shop level whose amount each cash offer shows.
std::vector<int32_t> shown_shop_levels()
{
	std::vector<int32_t> levels;
	for (const auto* const widget :
	     ScreenManager::get<ScreenShop>()->object().all_in_children<WidgetProductCurrencySoft>(false))
		levels.push_back(widget->get_shop_level());
	REQUIRE_FALSE(levels.empty());
	return levels;
}

TutorialBase& reach_offerwall_video()
{
	reach_level(15, "TutorialOfferwall");
	wait_for_step("TutorialOfferwall_00", 40);
	play_step("TutorialOfferwall_00");
	play_step("TutorialOfferwall_01");
	return wait_for_step("TutorialOfferwall_02");
}

void go_offline()
{
	hadrix::FrameworkSettings::Instance().m_time_servers.clear(); // so that it does not reconnect
	hadrix::NetworkStateManager::debug_disconnect();
}

} // namespace

TEST_CASE("tutorial chains: the level that unlocks the shop leads into it")
{
	GameFolder().play([] {
		reach_level(4, "TutorialShop");
		play_step("TutorialShop_00");
		CHECK(ScreenManager::is_active<ScreenShop>());
		CHECK(TutorialManager::is_complete("TutorialShop_00"));
		CHECK(HUD::Bottom()->TransformButtonShop()->is_within(HUD::Bottom()->object()));
	});
}

TEST_CASE("tutorial chains: a tap elsewhere declines the visit to the shop, for good")
{
	GameFolder folder;
	folder.play([] {
		reach_level(4, "TutorialShop");
		run_until([] { return current_step() == "TutorialShop_00"; }, 10);
		tap_beside_hand(); // too early: the player may not have seen the step yet
		CHECK(current_step() == "TutorialShop_00");
		wait_for_step("TutorialShop_00");
		tap_beside_hand();
		run_for(2);
		CHECK(ScreenManager::is_active<ScreenHabitat>());
		CHECK(current_step().empty());
	});
	folder.play([] {
		start_with_tutorials();
		run_to_habitat();
		run_for(3);
		CHECK(current_step().empty());
		CHECK(TutorialManager::is_complete("TutorialShop_00"));
	});
}

TEST_CASE("tutorial chains: each shop level reveals its cash offers once")
{
	GameFolder().play([] {
		reach_level(6, "TutorialShopLevelUp");
		// The free cash has been taken.
		SaveSystem::set_bool(ProductCurrencySoft::get_save_key_is_free_available(0), false);
		for (const int32_t shop_level : {1, 2}) {
			while (ProductManager::ShopLevel() < shop_level) level_up();
			play_step("TutorialShopLevelUp_00");
			wait_for_step("TutorialShopLevelUp_01");
			CHECK(shown_shop_levels().front() == shop_level - 1);
			if (shop_level == 1)
				CHECK(shows(ScreenManager::get<ScreenShop>(), "$1,200")); // the new free offer
			run_until([] { return current_step().empty(); }, 10);
			run_for(2);
			for (const int32_t level : shown_shop_levels()) CHECK(level == shop_level);
			for (const std::string step : {"TutorialShopLevelUp_00", "TutorialShopLevelUp_01"})
				CHECK(SaveSystem::get_bool(step + ":IsViewed00" + std::to_string(shop_level)));
			egg_fixture::return_to_habitat();
			run_for(1);
			CHECK(current_step().empty());
		}
	});
}

TEST_CASE("tutorial chains: the first treats are raised to an animal's price, and a duplicate explains them")
{
	GameFolder().play([] {
		reach_level(7, "TutorialCurrencyTreats");
		const ProductAnimal* const product = ProductManager::get_active_product_animals_unacquired().at(0);
		CurrencyManager::remove_amount(
		    CurrencyType::Treat, CurrencyManager::get_amount(CurrencyType::Treat) - 1, CurrencySource::Debug);
		play_step("TutorialCurrencyTreats_01");
		wait_for_step("TutorialCurrencyTreats_02");
		CHECK(CurrencyManager::get_amount(CurrencyType::Treat) == product->PriceAmount());
		play_step("TutorialCurrencyTreats_02");
		run_for(2);
		CHECK(AnimalManager::is_acquired(product->AnimalType()));

		egg_fixture::return_to_habitat();
		egg_fixture::complete_meadow();
		run_for(3);
		egg_fixture::return_to_habitat();
		egg_fixture::tap_egg(BoardManager::create_egg(EggType::Basic_01_03, EggSource::Debug));
		run_for(3);
		play_step("TutorialCurrencyTreats_00");
		CHECK(TutorialManager::is_complete_chain("TutorialCurrencyTreats"));
	});
}

TEST_CASE("tutorial chains: the offerwall's video step ends when the connection is lost")
{
	for (const bool is_lost_during_video : {false, true}) {
		CAPTURE(is_lost_during_video);
		GameFolder().play([&] {
			TutorialBase& step = reach_offerwall_video();
			if (!is_lost_during_video) go_offline();
			tap(step, "on_watch_video_click");
			if (is_lost_during_video) {
				run_until(&is_video_showing, 10);
				go_offline();
				watch_video();
			}
			run_for(2);
			CHECK(PopupManager::is_active<PopupNoInternet>());
			CHECK_FALSE(is_offerwall_showing());
			CHECK_FALSE(TutorialManager::is_any_active());
			CHECK(TutorialManager::is_complete_chain("TutorialOfferwall"));
		});
	}
}

TEST_CASE("tutorial chains: the offerwall is shown, and opens only after a video that was watched")
{
	struct Ending {
		const char* name;
		const char* action;
		void (*play)();
		double points;
		AdOutcome loading = AdOutcome::Works;
	};
	const Ending endings[] = {
	    {"watched", "on_watch_video_click",
	     [] {
		     watch_video();
		     run_until(&is_offerwall_showing, 10);
	     },
	     5},
	    {"abandoned", "on_watch_video_click",
	     [] {
		     close_video_early();
		     run_for(5);
		     CHECK_FALSE(is_offerwall_showing());
	     },
	     5},
	    {"failed", "on_watch_video_click", [] { run_for(5); }, 5, AdOutcome::Fails},
	    {"timed out", "on_watch_video_click", [] { run_for(17); }, 5, AdOutcome::Hangs},
	    {"declined", "on_dismiss_click", [] { run_for(1); }, 0},
	};
	for (const Ending& ending : endings) {
		INFO(std::string(ending.name));
		GameFolder().play([&] {
			set_ad_outcome(AdStep::LoadVideo, ending.loading);
			tap(reach_offerwall_video(), ending.action);
			CHECK(IncentivizeManager::get_points(IncentType::Tapjoy) == ending.points);
			ending.play();
			CHECK(is_offerwall_showing() == (std::string(ending.name) == "watched"));
			CHECK_FALSE(TutorialManager::is_any_active());
			CHECK(TutorialManager::is_complete_chain("TutorialOfferwall"));
		});
	}
}
