#include "engine/content/texts.h"
#include "framework/accounts/user_ids.h"
#include "framework/ads/adapters/tapjoy_adapter.h"
#include "framework/ads/reward_info.h"
#include "game/ads/ui/popup_offerwall.h"
#include "game/ads/ui/widget_offerwall.h"
#include "game/economy/statistics/statistics.h"
#include "game/enums/currency_source.h"
#include "game/enums/ui_source.h"
#include "game/hud/screens/screen_menu.h"
#include "game/rewards/ui/popup_reward_key.h"
#include "game/rewards/wheel/screen_fortune_wheel.h"
#include "game/shop/ui/popups/popup_not_enough_reward_key.h"
#include "game/ui/managers/ui_template_manager.h"
#include "tests/game/shop/shop_screen_fixture.h"
#include "tests/support/touch.h"

#include <filesystem>

using namespace shop;
using State = PopupOfferwall::State;

// Opens the shop and returns its row for the offerwall.
static WidgetOfferwall* open_row()
{
	ScreenShop& screen = open_shop();
	drag_shop_to_end();
	return screen.object().in_children<WidgetOfferwall>().get();
}

static void open_from_menu()
{
	tap(HUD::Bottom(), "on_menu_click");
	tap(wait_for<ScreenMenu>(), "on_offerwall_click");
}

TEST_CASE("offerwall: available only online, from its player level and, if restricted, without purchases")
{
	GameFolder().play([] {
		run_to_habitat();
		std::string message;
		CHECK_FALSE(IncentivizeManager::is_available(IncentType::Video, message));
		CHECK(message == engine::Texts::get("ERROR_NO_INTERNET"));
		start_ads();
		CHECK(IncentivizeManager::is_available(IncentType::Video));
		CHECK_FALSE(IncentivizeManager::is_available(IncentType::Invalid));
		PlayerManager::set_Level(9);
		CHECK_FALSE(IncentivizeManager::is_available(IncentType::TapjoyMenu, message));
		CHECK(message.find("10") != std::string::npos);
		PlayerManager::set_Level(10);
		ProductManager::set_HasPurchasedProductIAP(true);
		CHECK(IncentivizeManager::is_available(IncentType::Offerwall));
		set_remote(ABVariables::OFFERWALL_IAP_RESTRICTION, true);
		CHECK_FALSE(IncentivizeManager::is_available(IncentType::Offerwall));
	});
}

TEST_CASE("offerwall: earned points are saved until the player collects them, and pay once")
{
	GameFolder folder;
	folder.play([] {
		start_connected(12);
		WidgetOfferwall* const widget = open_row();
		const double before = gems();
		tap(widget, "on_offerwall_click");
		const int32_t points = complete_offers(1);
		PopupOfferwall* const popup = wait_for<PopupOfferwall>();
		CHECK(shows(popup, std::to_string(points)));
		CHECK(gems() == before);
		tap(popup, "on_collect_click");
		popup->on_collect_click();
		run_for(4);
		CHECK(gems() == before + points);
		CHECK(Statistics::get_num_incent_points(IncentType::TapjoyShop) == points);
		CHECK_FALSE(PopupManager::is_any_active());

		tap(widget, "on_offerwall_click");
		complete_offers(1);
		tap(wait_for<PopupOfferwall>(), "on_dismiss_click", 1);
		IncentivizeManager::add_points(IncentType::TapjoyTutorial, 5);
		IncentivizeManager::add_points(IncentType::Video, 5);
		CHECK(SaveSystem::get_string("IncentivizeManager::Tapjoy", "").ends_with(":5"));
		tap(widget, "on_offerwall_click"); // opens the uncollected points instead of the offerwall
		CHECK(wait_for<PopupOfferwall>()->CurrentState() == State::Points);
	});
	folder.play([] {
		start_connected(12);
		const double points = IncentivizeManager::get_points(IncentType::Offerwall);
		const double before = gems();
		CHECK(points > 5);
		CHECK_FALSE(IncentivizeManager::has_points(IncentType::IronSource));
		open_from_menu();
		tap(wait_for<PopupOfferwall>(), "on_collect_click");
		CHECK(gems() == before + points);
		CHECK_FALSE(IncentivizeManager::has_points(IncentType::Tapjoy));
	});
}

TEST_CASE("offerwall: offered nowhere once every offer is done and its points are collected")
{
	static const auto check_unavailable = [] {
		std::string message;
		CHECK_FALSE(IncentivizeManager::is_available(IncentType::TapjoyMenu, message));
		CHECK(message == engine::Texts::get("ERROR_OFFERWALL_UNAVAILABLE"));
	};
	GameFolder folder;
	folder.play([] {
		start_connected(12);
		tap(open_row(), "on_offerwall_click");
		complete_offers(INT32_MAX);
		PopupOfferwall* const popup = wait_for<PopupOfferwall>();
		CHECK(IncentivizeManager::is_available(IncentType::TapjoyShop));
		tap(popup, "on_collect_click", 4);
		CHECK_FALSE(ScreenManager::get<ScreenShop>()->object().in_children<WidgetOfferwall>());
		check_unavailable();
	});
	folder.play([] {
		start_connected(12);
		check_unavailable();
		CHECK_FALSE(open_row());
	});
}

TEST_CASE("offerwall: points reach the player once, even if the game was killed before it saved them")
{
	const auto start = [] {
		start_ads();
		run_until(&Main::IsGamePlayable);
		run_for(3);
	};
	for (const bool is_saved : {false, true}) {
		CAPTURE(is_saved);
		const GameFolder folder_of_save;
		const std::string copy = folder_of_save.path() + "/before.sav";
		GameFolder folder;
		const std::string save = folder.path() + "/internal/QuibSave.sav";
		folder.play([] { start_connected(12); });
		std::filesystem::copy_file(save, copy);
		folder.play_and_kill([] {
			start_connected(12);
			tap(open_row(), "on_offerwall_click");
			complete_offers(1);
			Main::save();
			REQUIRE(SaveSystem::finish_writing());
		});
		if (!is_saved)
			std::filesystem::copy_file(copy, save, std::filesystem::copy_options::overwrite_existing);

		const auto awarded = [] {
			return hadrix::TapjoyAdapter::get_points_awarded(*hadrix::UserIDs::AdvertiserID());
		};
		for (int32_t launch = 0; launch < 2; ++launch)
			folder.play([&] {
				start();
				REQUIRE(awarded() > 0);
				CHECK(IncentivizeManager::get_points(IncentType::Offerwall) == awarded());
			});
		folder.play([&] { // leaves a save like that of an older version, without the count of received points
			start();
			IncentivizeManager::collect_points(IncentType::Offerwall);
			SaveSystem::delete_key<int32_t>("IncentivizeManager::PointsReceived::" +
			                                *hadrix::UserIDs::AdvertiserID());
		});
		folder.play([&] {
			start();
			CHECK(IncentivizeManager::get_points(IncentType::Offerwall) == 0);
		});
	}
}

TEST_CASE("offerwall: the popups about reward keys open the offerwall, or the uncollected points")
{
	GameFolder().play([] {
		start_connected(12);
		for (const bool has_points : {false, true})
			for (const std::string_view name :
			     {PopupRewardKey::CLASS_NAME, PopupNotEnoughRewardKey::CLASS_NAME}) {
				CAPTURE(std::string(name));
				if (has_points) IncentivizeManager::add_points(IncentType::IronSource, 5);
				UITemplateManager::register_dormant(name);
				PopupManager::show(name, {UISource::DebugMenu});
				run_for(1.5);
				tap(PopupManager::get_active(), "on_offerwall_click");
				if (!has_points) complete_offers(1);
				PopupOfferwall* const popup = wait_for<PopupOfferwall>();
				CHECK(popup->CurrentState() == State::Points);
				tap(popup, "on_collect_click", 4);
			}
	});
}

TEST_CASE("offerwall: a failure or timeout while loading is reported once")
{
	for (const AdOutcome outcome : {AdOutcome::Fails, AdOutcome::Hangs})
		GameFolder().play([&] {
			set_ad_outcome(AdStep::LoadOfferwall, outcome);
			start_connected(12);
			static int s_failures = 0;
			IncentivizeManager::on_incent_failed_event.add<+[](IncentType) { ++s_failures; }>();
			open_from_menu();
			run_until([] { return PopupManager::is_active<PopupOfferwall>(); }, 20);
			PopupOfferwall* const popup = wait_for<PopupOfferwall>();
			CHECK(popup->CurrentState() == State::Failed);
			tap(popup, "on_dismiss_click", 25);
			CHECK(s_failures == 1);
			CHECK_FALSE(PopupManager::is_any_active());
		});
}

TEST_CASE("offerwall: a reward that arrives during a video does not pay for the video")
{
	GameFolder().play([] {
		start_connected(12);
		CurrencyManager::set_amount(CurrencyType::TokenFortuneWheel, 0, CurrencySource::Debug);
		ScreenManager::show<ScreenFortuneWheel>({UISource::DebugMenu});
		const auto grant = [] {
			hadrix::AdSystem::OnOfferwallRewardGrantedEvent({"Tapjoy", "offerwall", "", true, 7, "", ""});
		};
		tap(wait_for<ScreenFortuneWheel>(), "on_watch_video_click");
		grant(); // before the video has been requested from the network
		run_until(&is_video_showing, 5);
		grant();
		close_video_early();
		CHECK(shows(wait_for<PopupOfferwall>(), "14"));
		CHECK(CurrencyManager::get_amount(CurrencyType::TokenFortuneWheel) == 0);
		CHECK(Statistics::get_num_incent_points(IncentType::Tapjoy) == 14);
	});
}
