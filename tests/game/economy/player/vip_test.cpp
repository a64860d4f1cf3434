// VIP points, levels and time, with the dormant screen and toasts.
#include "engine/content/templates.h"
#include "game/ads/ui/popup_video_incent.h"
#include "game/economy/player/vip_manager.h"
#include "game/economy/profit/profit_boost_manager.h"
#include "game/economy/ui/popup_profit_boost.h"
#include "game/economy/ui/screen_vip.h"
#include "game/economy/ui/toast_profit_boost.h"
#include "game/economy/ui/toast_vip_status.h"
#include "game/economy/ui/toast_vip_video.h"
#include "game/economy/ui/widget_scrollable_vip.h"
#include "game/enums/currency_source.h"
#include "game/enums/ui_source.h"
#include "game/rewards/reward_manager.h"
#include "game/shop/product_manager.h"
#include "game/shop/products/real_money/product_currency_premium.h"
#include "game/shop/ui/screen/screen_shop.h"
#include "game/ui/managers/ui_template_manager.h"
#include "tests/game/economy/economy_fixture.h"
#include "tests/support/touch.h"

using namespace economy_test;

static void check_days_left(double days) { CHECK(std::abs(VIPManager::SecondsRemaining() - days * DAY) < 5); }

template<class Toast> static Toast* make_toast()
{
	engine::SceneObject& toast =
	    engine::Templates::instantiate(Toast::CLASS_NAME, *PopupManager::SceneObject());
	return toast.get<Toast>().get();
}

TEST_CASE("VIP time and purchases give points and time, and the benefits end with the time")
{
	GameFolder().play([] {
		wait_until_playable();
		REQUIRE(VIPManager::MaxLevel() == 6);
		CHECK(VIPManager::CoefficientOfflineProfit() == 0);

		give(CurrencyType::VIPTime, 24);
		give(CurrencyType::VIPTime, 24);
		CHECK(balance(CurrencyType::VIPTime) == 0);
		CHECK(balance(CurrencyType::VIP) == 10);
		CHECK((VIPManager::Level() == 1 && VIPManager::IsNewLevel()));
		check_days_left(2);
		CHECK_FALSE(RewardManager::is_available(CurrencyType::VIPTime)); // some is left

		auto& product =
		    ProductManager::SceneObject()->add_child("gems", /*active=*/false).add<ProductCurrencyPremium>();
		engine::find_field(product, "currency_delta").as<CurrencyDelta>() = {CurrencyType::Premium, 220,
		                                                                     CurrencySource::IAP};
		ProductCurrencyPremium::on_product_currency_premium_purchased_event(product, PurchaseType::Invalid,
		                                                                    nullptr);
		CHECK(balance(CurrencyType::VIP) == 230);
		check_days_left(9);

		give(CurrencyType::VIP, 4249 - 230);
		CHECK(VIPManager::Level() == 2);
		give(CurrencyType::VIP, 1);
		CHECK(VIPManager::Level() == 3);
		CHECK(VIPManager::NumRewardKey() == 1);

		stay_away(10 * DAY);
		CHECK(RewardManager::is_available(CurrencyType::VIPTime));
		CHECK(VIPManager::NumRewardKey() + VIPManager::SecondsLuckyEvent() +
		          VIPManager::CoefficientOfflineProfit() ==
		      0);
		give(CurrencyType::VIP, 50'000);
		check_days_left(365);
		CHECK(VIPManager::CoefficientOfflineProfit() == 1);
		SaveSystem::set_int("VIPManager::Level", 99);
		CHECK(VIPManager::IsMaxLevel());
		CHECK_FALSE(RewardManager::is_available(CurrencyType::VIP));
	});
}

TEST_CASE("the VIP toast opens the VIP screen, which lists the levels from the player's own")
{
	GameFolder().play([] {
		wait_until_playable();
		UITemplateManager::register_dormant<ScreenVIP>();
		ToastVIPStatus* const toast = make_toast<ToastVIPStatus>();
		CHECK_FALSE(toast->is_relevant());
		CHECK_FALSE(make_toast<ToastVIPVideo>()->is_relevant());

		give(CurrencyType::VIP, 5000);
		REQUIRE(toast->is_relevant());
		toast->show();
		run_for(1);
		CHECK(toast->CurrentState() == ToastVIPStatus::State::LevelUp);
		Player::click(toast->object());
		run_until([] { return ScreenManager::is_idle<ScreenVIP>(); }, 5);
		run_for(2);

		ScreenVIP* const screen = ScreenManager::get<ScreenVIP>();
		CHECK_FALSE(toast->is_relevant());
		CHECK(shows(screen, "5,000/12,500"));
		CHECK(shows(screen, "Needs 12,500 points"));
		CHECK(mentions(screen, "Buying gems"));
		CHECK_FALSE(shows(screen, "-")); // no timer without VIP time
		CHECK(screen->object().all_in_children<WidgetScrollableVIP>(/*with_inactive=*/false).size() == 4);
		CHECK(WidgetScrollableVIP::WidgetData(2).Description() ==
		      "20% more profit while you are away\nLucky events last 5s longer");
		for (const char* const action :
		     {"on_animals_click", "on_multiplier_click", "on_currency_premium_click"}) {
			tap(screen, action);
			run_until([] { return ScreenManager::is_idle<ScreenShop>(); }, 5);
			ScreenManager::show<ScreenVIP>({UISource::DebugMenu});
			run_until([] { return ScreenManager::is_idle<ScreenVIP>(); }, 5);
		}
		tap(screen, "on_dismiss_click");
		run_until([] { return ScreenManager::is_home_idle(); }, 5);

		give(CurrencyType::VIPTime, 1);
		CHECK(toast->is_relevant()); // in its last hour
	});
}

TEST_CASE("a player who has just bought something is offered a video for VIP points or time")
{
	GameFolder().play([] {
		start_ads();
		wait_until_playable();
		UITemplateManager::register_dormant<PopupVideoVIP>();
		PlayerManager::set_Level(VIPManager::VIDEO_LEVEL_REQUIREMENT);
		ToastVIPVideo* const toast = make_toast<ToastVIPVideo>();
		CHECK_FALSE(toast->is_relevant());
		SaveSystem::set_double("ProductManager::IAPLastPurchaseTime", Main::CurrentTime());
		REQUIRE(toast->is_relevant());
		toast->show();
		run_for(1);
		Player::click(toast->object());
		run_for(0.5);
		REQUIRE(PopupManager::is_active<PopupVideoVIP>());
	});
}

TEST_CASE("the profit boost toast says whether a boost is ready, and opens the popup for it")
{
	GameFolder().play([] {
		wait_until_playable();
		UITemplateManager::register_dormant<PopupProfitBoost>();
		ToastProfitBoost* const toast = make_toast<ToastProfitBoost>();
		CHECK_FALSE(toast->is_relevant());
		toast->show();
		run_for(1);
		CHECK(shows(toast, "Boost ready!"));
		ProfitBoostManager::activate_boost(EARTH, ProfitBoostSource::Video);
		CHECK_FALSE(shows(toast, "Boost ready!"));
		Player::click(toast->object());
		CHECK(PopupManager::is_active<PopupProfitBoost>());
	});
}
