// The queue, the heartbeat, purchases, user attributes, partner events and the text for support.
#include "game/enums/currency_source.h"
#include "game/fx/sound/sound_manager.h"
#include "game/shop/products/currencies/product_currency_soft.h"
#include "platform/recorder.h"
#include "tests/game/analytics/analytics_fixture.h"

using namespace analytics_test;
using doctest::Approx;
using hadrix::MetricEventData;

TEST_CASE(
    "analytics: events from before the set-up are sent after it, one a second, with that second's values")
{
	GameFolder().play([] {
		start_recording();
		// The first argument becomes the event's name and the second its primary type, so these
		// are Early:A, Early:B and Early:C. They wait in the queue until the game is set up.
		for (const char* const name : {"A", "B", "C"})
			MetricsManager::track_event(MetricEventData(name, "Early"));
		run_until(&Main::IsGameInitialized);
		// The timing from here: nothing is sent in the first 1.8 seconds, A follows by 2.5 and B a
		// second after A, by 3.5. C would be due after 3.8 at the earliest, so it is still waiting
		// when the game is paused.
		run_for(1.8);
		CHECK(count_sent("Early:A") == 0);
		s_sent.clear();
		run_for(0.7);
		// An event tracked after the set-up does not join the queue. It goes out at once, between
		// A and B, which gives "ANowB".
		MetricsManager::track_event(MetricEventData("Now", "Late"));
		set_gems(1234);
		PlayerManager::set_Level(3);
		run_for(1);
		REQUIRE(s_sent.size() == 3);
		CHECK(s_sent[0].event.EventName + s_sent[1].event.EventName + s_sent[2].event.EventName == "ANowB");
		CHECK(s_sent[2].session_seconds - s_sent[0].session_seconds == Approx(1).epsilon(0.05));
		// A and B were created before the set-up, but must carry the session length of the moment
		// when they were sent.
		for (const Sent& sent : s_sent)
			CHECK(std::stod(sent.event.AdditionalData.find("CurrentSessionLength")->text()) ==
			      Approx(sent.session_seconds).epsilon(0.01));
		// The shared values are also read at sending. A left before the change and has level 001;
		// B left after it and has 1234 gems and level 003.
		CHECK(s_sent[0].globals.find("CurrentPlayerLevel")->text() == "001");
		CHECK(matches(describe(s_sent[2].globals),
		              "CurrentCurrencyPremium=1234 CurrentCurrencySoft=* CurrentPlayerLevel=003 CurrentXP=0 "
		              "NumAnimalsAcquired=000"));

		Main::pause_game();
		run_for(5);
		CHECK(count_sent("Early:C") == 0);
		Main::unpause_game();
		// No time passes between unpausing and stopping the coroutines, so C cannot slip out. It
		// stays in the queue, and the second set-up resumes sending, with 4 seconds to cover the
		// initial wait.
		MetricsManager::stop_all_coroutines();
		run_for(5);
		CHECK(count_sent("Early:C") == 0);
		MetricsManager::setup();
		run_for(4);
		CHECK(count_sent("Early:C") == 1);

		Main::set_NotificationsOn(false);
		CHECK(count_sent("Notifications:Toggled") == 1); // The second set-up did not subscribe again.
		// This listener ends the subscriptions, so the next toggle leaves the count at 1.
		MetricsManager::on_unit_test_start_listener();
		Main::set_NotificationsOn(true);
		CHECK(count_sent("Notifications:Toggled") == 1);
	});
}

TEST_CASE("analytics: the heartbeat counts 600 seconds of unpaused play, across sessions")
{
	const std::string heartbeat = "Gameplay:Progression:Heartbeat";
	// One poll is 120 steps of 0.25 seconds, which is 30 seconds. Ten polls make 300 seconds, half
	// of a heartbeat.
	const auto run_polls = [](int count) { Player::step(count * 120, 0.25f); };
	const auto start = [] {
		start_recording();
		run_until(&Main::IsGamePlayable);
		run_for(5);
	};
	GameFolder folder;
	folder.play([&] {
		start();
		run_polls(10);
		Main::pause_game();
		run_polls(2);
		Main::unpause_game();
		CHECK(count_sent(heartbeat) == 0);
		// Ten polls used up 300 of the 600 seconds, and the two polls during the pause took
		// nothing. Both sessions play in the same folder, so the second starts from this saved
		// rest: nine polls leave 30 seconds, and the tenth sends the heartbeat.
		CHECK(SaveSystem::get_float("GameMetrics::HeartbeatSecondsRemaining", 0) == 300);
	});
	folder.play([&] {
		start();
		SoundManager::set_MuteMusic(true);
		run_polls(9);
		CHECK(count_sent(heartbeat) == 0);
		run_polls(1);
		expect(heartbeat,
		       "CurrentQuickBuy=001 NumCandyPurchase=000 VolumeDevice=100 VolumeSFX=1 VolumeMusic=0");
		// With 10 seconds left, a poll of 30 overshoots by 20. One heartbeat is sent and the
		// counter returns to the full 600, not to 580, so the excess is not carried over.
		MetricsManager::set_HeartbeatSecondsRemaining(10);
		run_polls(1);
		CHECK(count_sent(heartbeat) == 1);
		CHECK(MetricsManager::HeartbeatSecondsRemaining() == 600);
	});
}

TEST_CASE("analytics: a price in bought and earned gems sends two events, a purchase without a source none")
{
	GameFolder().play([] {
		start_recording();
		start_connected(10);
		// Starts from a known balance: 600 bought and 700 earned gems make 1300. The price of 630
		// takes the 600 bought ones first and then 30 earned ones, which leaves 670. Both events
		// name the full price, and Value holds their share.
		set_gems(0);
		CurrencyManager::add_amount(CurrencyType::Premium, 600, CurrencySource::IAP);
		CurrencyManager::add_amount(CurrencyType::Premium, 700, CurrencySource::DailyReward);
		ProductCurrencySoft* const product = ProductManager::get<ProductCurrencySoft>().at(1);
		s_sent.clear();
		REQUIRE(product->purchase({engine::Ref(ScreenManager::get_active())}));
		const std::string data = "Price=630 ProductType=CurrencySoft PurchaseType=Default "
		                         "Source=ProductCurrencySoft UniqueID=ProductCurrencySoft_01 "
		                         "Currency_Current_Premium=670 ScreenName=ScreenHabitat ShowSource=* ";
		REQUIRE(s_sent.size() == 2);
		// Checked by position before expect() removes the events, because the part in bought gems
		// has to be sent first.
		CHECK(s_sent[0].event.ValueDouble == 600);
		CHECK(s_sent[1].event.ValueDouble == 30);
		expect("Currency:PremiumIAP:Spent", data + "Value=600");
		expect("Currency:Premium:Spent", data + "Value=30");
		// The 670 gems left cover the same price again. The purchase succeeds, but without a
		// source it is not reported.
		REQUIRE(product->purchase({}));
		CHECK(s_sent.empty());
	});
}

TEST_CASE("analytics: partner events are sent only online, before the user attributes and the game's event")
{
	GameFolder().play([] {
		run_to_habitat();
		// Returns what the services' stand-ins were told during the action.
		const auto calls_of = [](const std::function<void()>& action) {
			// The recorder has to exist before the action runs. Afterwards its calls are cut down
			// to user attributes, AppsFlyer events and names ending in LevelUp or Completed, in
			// the order in which they were made.
			const platform::Recorder recorder;
			action();
			std::string calls;
			for (const platform::Call& call : recorder.all()) {
				if (call.method == "set_user_attributes")
					calls += describe(call.arguments[0].get_or(engine::ValueMap())) + "; ";
				if (call.method != "track_event") continue;
				const std::string name = call.arguments[0].text();
				if (call.plugin == "QVAppsFlyer" || name.ends_with("LevelUp") || name.ends_with("Completed"))
					calls += name + "; ";
			}
			return calls;
		};
		const auto reach = [&](int32_t level) {
			std::string calls =
			    calls_of([=] { PlayerManager::on_player_level_changed_event(level - 1, level); });
			// Cuts off a leading "af_level_achieved; ", which is 19 characters long, so the
			// results can be compared with or without it. The event is raised without changing the
			// player's level, hence CurrentPlayerLevel=001 in the attributes even for level 100.
			return calls.starts_with("af_level_achieved; ") ? calls.substr(19) : calls;
		};
		const std::string attributes = "CurrencyPremiumCheater=False CurrentPlayerLevel=001 HighestIAPUSD=0 "
		                               "TimeCheater=False TotalIAPUSD=0; ";
		const std::string level_up = attributes + "Gameplay:Progression:LevelUp; ";
		CHECK(reach(100) == level_up);
		start_ads();
		// Level 80 has a partner event and level 81 has none, so a level-up alone is not enough.
		// Before start_ads(), level 100 sent no such event either.
		CHECK(reach(80) == "PlayerLevel_080; " + level_up);
		CHECK(reach(81) == level_up);
		CHECK(calls_of([] { Main::increment_session(1); }) == attributes);
		CHECK(calls_of([] { MetricsManager::send_cpe_event("Unknown"); }) == "");
		CHECK(calls_of([] { IncentivizeManager::on_incent_complete_event(IncentType::TapjoyShop, 5); }) ==
		      "OfferwallCompleted; Offerwall:Completed; ");
		CHECK(calls_of([] { IncentivizeManager::on_incent_complete_event(IncentType::VideoShop, 1); }) ==
		      "IncentVideo:Completed; ");
	});
}

TEST_CASE(
    "analytics: the game information for support lists the player's state in order, with plain integers")
{
	play_recorded([] {
		PlayerManager::set_Level(7);
		// Zeroing the coins first makes the acquired, acquired on this level and current amounts
		// all read 1500.
		set_coins(0);
		economy_test::give(CurrencyType::Soft, 1500);
		const std::string text = MetricsManager::get_game_info();
		size_t at = 0;
		for (const std::string part :
		     {"UserName:",
		      "\nUserID:playerid.",
		      "\nCurrentPlayerLevel:7\nSecondsInApp:",
		      "\nSessionNumber:1\nIsAdTrackingEnabled:",
		      "\nAssetBundle [Animals_00]:",
		      "\nAssetBundle [ProductPack_00]:",
		      "\nCurrency_Acquired_Soft:1500\nCurrency_AcquiredLevel_Soft:1500\nCurrency_Current_Soft:"
		      "1500\nCurrency_Spent_Soft:",
		      "\nCurrency_SpentLevel_Soft:",
		      "\nPPS_SOFT:0\n",
		      "ProfitBoostDurationEarth:14400\nProfitBoostMultiplierEarth:2\nProfitBoostDurationGlobal:",
		      "\nNumIronSourcePoints:0\nNumIronSourcePointsCurrentLevel:0\nNumIronSource:"
		      "0\nNumIronSourceCurrentLevel:0\n",
		      "\nSecondsCurrentLevel:",
		      "\nNumQuests:0\nNumQuestRewards:0\nNumPurchasesIAP:0\nHighestIAPUSD:0\nTotalIAPUSD:"
		      "0\nCurrencyPremiumRefund:0\nLanguage:",
		      "\nNumberFormatCurrent:Default\nVolumeDevice:100\nVolumeSFX:1\nVolumeMusic:1\nDate:",
		      "\nDate [Device]:",
		      "\nDate [Local]:",
		      "\nLogin:",
		      "\nLogin [Device]:",
		      "\nUTC Now:",
		      "\nInstalled on:",
		      "\nSeconds OOS:",
		      "\nCurrentTime:",
		      "\nSecondsSinceInstall:",
		      "\nInstallTime:"}) {
			// The search resumes at the start of the previous match, not behind it. That enforces
			// the order but lets neighbours share a line break, as with
			// "NumIronSourceCurrentLevel:0\n" and "\nSecondsCurrentLevel:". REQUIRE stops at the
			// first missing part, because a search from npos would find nothing more.
			at = text.find(part, at);
			REQUIRE_MESSAGE(at != text.npos, part, " in\n", text);
		}
		CHECK(text.starts_with("UserName:"));
		CHECK(text.ends_with("\nCurrencyPremiumCheater:False\nTimeCheater:False\nTimeCheatCounter:0"));
		CHECK(text.find("Invalid") == text.npos);
		CHECK(text.find("_Treat") == text.npos); // never acquired
	});
}
