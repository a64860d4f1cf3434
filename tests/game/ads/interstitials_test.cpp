#include "game/ads/ad_manager.h"
#include "game/ads/interstitials/internal_interstitial.h"
#include "game/ads/ui/popup_offerwall.h"
#include "game/ads/ui/popup_rate_us.h"
#include "game/animals/habitats/lineage_manager.h"
#include "game/app/main.h"
#include "game/economy/profit/profit_boost_manager.h"
#include "game/economy/ui/popup_profit_boost.h"
#include "game/enums/currency_source.h"
#include "game/enums/ui_source.h"
#include "game/habitat_ui/habitat/screen_habitat.h"
#include "game/shop/currency_premium_sale.h"
#include "game/shop/currency_premium_subscription.h"
#include "game/shop/products/real_money/product_pack.h"
#include "game/shop/ui/popups/popup_currency_premium_sale.h"
#include "game/shop/ui/popups/popup_currency_premium_subscription_offer.h"
#include "game/shop/ui/popups/popup_product_pack.h"
#include "game/ui/managers/ui_template_manager.h"
#include "game/ui/popups/popup_quit_game.h"
#include "platform/device_utilities/web_pages.h"
#include "tests/game/shop/shop_screen_fixture.h"
#include "tests/support/touch.h"

using namespace shop;
using hadrix::AdSystem;

static constexpr const char* PROFILE = R"({"Interstitial": {
	"internal": [{"Provider": "InternalInterstitial", "ProviderPlacementID": "promotion"}],
	"screen_shop": [{"Provider": "IronSource", "ProviderPlacementID": "card"}],
	"game_quit": [{"Provider": "IronSource", "ProviderPlacementID": "card"}]}})";

static void start_with_interstitials(int32_t level = 12)
{
	economy_test::set_device_hours(5);
	start_connected(level);
	use_ad_profile(PROFILE);
	set_remote(ABVariables::INTERSTITIAL_COOLDOWN, 0.f);
	set_remote(ABVariables::INTERSTITIAL_INTERNAL_COOLDOWN_RANGE, "0|0");
	set_remote(ABVariables::INTERSTITIAL_EXTERNAL_COOLDOWN_RANGE, "0|0");
}

// Returns the class of the popup that follows a visit to the shop, or "card" for an external interstitial.
static std::string visit_shop()
{
	PopupManager::dismiss_all();
	run_for(0.5);
	open_shop();
	tap(HUD::Bottom(), "on_habitat_click", 3);
	if (is_interstitial_showing()) return close_interstitial(), "card";
	return PopupManager::get_active() ? PopupManager::get_active()->ClassName() : "";
}

TEST_CASE("interstitials: the shipped values show none; player level, daily cap and cooldowns limit them")
{
	GameFolder().play([] {
		start_with_interstitials();
		CHECK(visit_shop() == "");
		set_remote(ABVariables::INTERSTITIAL_INTERNAL_PLAYER_LEVEL_REQUIREMENT, 12);
		set_remote(ABVariables::INTERSTITIAL_EXTERNAL_PLAYER_LEVEL_REQUIREMENT, 12);
		set_remote(ABVariables::INTERSTITIAL_INTERNAL_DAILY_CAP, 1);
		CHECK(visit_shop() == "PopupOfferwall");
		CHECK(PopupManager::get_active()->ShowSource() == UISource::InternalInterstitial);
		CHECK(InternalInterstitialOfferwall::Placement() == "ScreenShop");
		CHECK(InternalInterstitialOfferwall::ShowCount() == 1);

		set_remote(ABVariables::INTERSTITIAL_COOLDOWN, 300.f);
		CHECK(visit_shop() == "card");
		CHECK(visit_shop() == "");
		CHECK_FALSE(HUD::Bottom()->IsInputDisabled());
		economy_test::stay_away(301);
		CHECK(AdManager::IsAvailableExternal());
		CHECK_FALSE(AdManager::IsAvailableInternal());
		economy_test::stay_away(economy_test::DAY);
		CHECK(AdManager::IsAvailableInternal());
	});
}

TEST_CASE("interstitials: the waterfall shows its first promotion that is available")
{
	GameFolder().play([] {
		start_with_interstitials();
		set_remote(ABVariables::INTERSTITIAL_INTERNAL_PLAYER_LEVEL_REQUIREMENT, 1);
		set_remote(ABVariables::RATE_US_SESSION_REQUIREMENT, 1);
		set_remote(ABVariables::INTERSTITIAL_WATERFALL_SCREEN_SHOP,
		           "Unknown|PopupProfitBoost|PopupRateUs|PopupProductPack");
		CHECK(visit_shop() == "PopupRateUs"); // PopupProfitBoost is dormant
		tap(PopupManager::get_active(), "on_decline_click", 0.5);
		CHECK_FALSE(AdSystem::is_interstitial_active());

		ProductManager::set_not_enough_currency_viewed(CurrencyType::Soft);
		InternalInterstitialProductPack::set_product_override(ProductTypeIAP::PackCurrencySoft, false);
		ProductPack* const pack = ProductManager::get<ProductPack>(ProductTypeIAP::PackCurrencySoft);
		REQUIRE(pack->IsAvailable());
		CHECK(visit_shop() == "PopupProductPack"); // PopupRateUs pauses for two sessions
		CHECK(shows(PopupManager::get_active(), pack->DisplayName()));

		Main::increment_session(2);
		CHECK(visit_shop() == "PopupRateUs");
		CHECK(InternalInterstitialRateUs::ShowCount() == 2);
		tap(PopupManager::get_active(), "on_confirm_click", 0.5);
		CHECK(platform::s_last_web_page == Main::AppStoreURL());
		Main::increment_session(9);
		CHECK(visit_shop() != "PopupRateUs"); // the player has rated the game
	});
}

TEST_CASE("interstitials: the gem subscription, the gem sale and a pack for more profit can be promoted")
{
	GameFolder().play([] {
		start_with_interstitials(4);
		set_remote(ABVariables::INTERSTITIAL_INTERNAL_PLAYER_LEVEL_REQUIREMENT, 1);
		set_remote(ABVariables::INTERSTITIAL_WATERFALL_SCREEN_SHOP,
		           "PopupCurrencyPremiumSale|PopupCurrencyPremiumSubscriptionOffer|PopupProfitBoostProduct");
		CHECK(visit_shop() == ""); // the popups are dormant
		UITemplateManager::register_dormant<PopupCurrencyPremiumSubscriptionOffer>();
		UITemplateManager::register_dormant<PopupCurrencyPremiumSale>();
		UITemplateManager::register_dormant<PopupProfitBoostProduct>();
		CHECK(visit_shop() == "PopupCurrencyPremiumSubscriptionOffer");
		CurrencyPremiumSubscription::start();
		CHECK(visit_shop() == "");

		reach_level(12);
		ProductManager::set_not_enough_currency_viewed(CurrencyType::Soft);
		ProductPack* const pack = ProductManager::get_active_product_pack();
		REQUIRE(pack);
		CHECK(visit_shop() == "PopupProfitBoostProduct");
		CHECK(shows(PopupManager::get_active(), pack->DisplayName()));
		ProfitBoostManager::activate_boost(LineageManager::ActiveLineageType(), ProfitBoostSource::Video);
		CHECK(visit_shop() == "");

		economy_test::stay_away(8 * economy_test::DAY);
		CurrencyPremiumSale::END_DATE = Main::get_date(Main::CurrentTime() + economy_test::DAY);
		CurrencyPremiumSale::setup();
		CHECK(visit_shop() == "PopupCurrencyPremiumSale");
		CHECK(PopupManager::get_active()->ShowSource() == UISource::InternalInterstitial);
	});
}

TEST_CASE("interstitials: quitting first shows an external interstitial only if the player level allows it")
{
	for (const bool is_allowed : {false, true})
		GameFolder().play([&] {
			start_with_interstitials();
			run_for(6); // until the ad network has loaded an interstitial
			if (is_allowed) set_remote(ABVariables::INTERSTITIAL_EXTERNAL_PLAYER_LEVEL_REQUIREMENT, 1);
			PopupManager::show<PopupQuitGame>({UISource::DebugMenu});
			tap(wait_for<PopupQuitGame>(), "on_quit_game_click");
			Player::step(3);
			CHECK(engine::Loop::current().is_quitting() == !is_allowed);
			if (!is_allowed) return;

			run_until(&is_interstitial_showing, 5);
			run_for(21); // closing the interstitial after this long cancels the quit
			// The window is minimised in the frame in which the interstitial is closed.
			engine::Loop::current().pause(true);
			close_interstitial();
			run_for(1);
			CHECK_FALSE(engine::Loop::current().is_quitting());
			CHECK(Main::IsPaused());
			engine::Loop::current().pause(false);
			run_for(1);
			CHECK_FALSE(Main::IsPaused());
			Main::pause_game();
			run_for(1);
			CHECK(Main::IsPaused()); // no request to unpause is left over
		});
}

TEST_CASE("interstitials: quitting saves the game, whether the interstitial is shown, fails or never loads")
{
	for (const AdOutcome loading : {AdOutcome::Works, AdOutcome::Fails, AdOutcome::Hangs}) {
		GameFolder folder;
		folder.play([&] {
			set_ad_outcome(AdStep::LoadInterstitial, loading);
			start_with_interstitials();
			run_for(6);
			set_remote(ABVariables::INTERSTITIAL_EXTERNAL_PLAYER_LEVEL_REQUIREMENT, 1);
			PopupManager::show<PopupQuitGame>({UISource::DebugMenu});
			tap(wait_for<PopupQuitGame>(), "on_quit_game_click");
			Player::step();
			CurrencyManager::set_amount(CurrencyType::Premium, 777, CurrencySource::Debug);
			if (loading == AdOutcome::Works) close_interstitial();
			run_until([] { return engine::Loop::current().is_quitting(); }, 6);
		});
		folder.play([] {
			run_to_habitat();
			CHECK(gems() == 777);
		});
	}
}
