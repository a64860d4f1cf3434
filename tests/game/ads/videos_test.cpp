#include "game/ads/ui/popup_video_event_state.h"
#include "game/ads/ui/popup_video_incent.h"
#include "game/ads/ui/popup_video_not_ready.h"
#include "game/ads/video_event_manager.h"
#include "game/ads/video_offer.h"
#include "game/board/board_manager.h"
#include "game/board/candy.h"
#include "game/board/candy_box.h"
#include "game/board/candy_definition.h"
#include "game/board/queue_manager.h"
#include "game/board/ui/popup_candy_upgrade.h"
#include "game/economy/profit/profit_boost_manager.h"
#include "game/economy/statistics/statistics.h"
#include "game/economy/ui/popup_profit_boost.h"
#include "game/economy/ui/screen_vip.h"
#include "game/enums/currency_source.h"
#include "game/enums/ui_source.h"
#include "game/events/festival/ui/screen_festival_objectives.h"
#include "game/rewards/reward_kinds.h"
#include "game/rewards/reward_manager.h"
#include "game/rewards/ui/popup_reward.h"
#include "game/rewards/wheel/screen_fortune_wheel.h"
#include "game/shop/ui/popups/popup_not_enough_currency_premium.h"
#include "game/shop/ui/popups/popup_not_enough_currency_soft.h"
#include "game/shop/ui/products/widget_product_candy_quick_buy.h"
#include "game/shop/ui/screen/widget_shop_row_video.h"
#include "game/ui/managers/ui_template_manager.h"
#include "tests/game/shop/shop_screen_fixture.h"
#include "tests/support/festival.h"
#include "tests/support/no_threads.h"
#include "tests/support/touch.h"

using namespace shop;
using economy_test::balance;
using economy_test::DAY;
using economy_test::HOUR;

namespace {

// Returns the arguments of a popup for a player who lacks 10 of the currency.
Arguments short_of(CurrencyType type)
{
	return {std::make_shared<CurrencyDelta>(type, balance(type) + 10, CurrencySource::ProductCandy),
	        UISource::DebugMenu};
}

double count_candies(CandySource source)
{
	return double(std::ranges::count(BoardManager::get_candy(), source, &Candy::CandySource));
}

void offer_quick_buy_upgrades()
{
	set_remote(ABVariables::PRODUCT_CANDY_VIDEO_UPGRADE_ACTIVE_QUICK_BUY, true);
	set_remote(ABVariables::PRODUCT_CANDY_VIDEO_UPGRADE_OFFER_CHANCE, 1.f);
	set_remote(ABVariables::PRODUCT_CANDY_VIDEO_UPGRADE_LEVEL_RESTRICTION, 99);
	set_coins(1e9);
}

WidgetProductCandyQuickBuy* quick_buy()
{
	return HUD::Bottom()->object().in_children<WidgetProductCandyQuickBuy>().get();
}

ScreenFortuneWheel* open_wheel()
{
	CurrencyManager::set_amount(CurrencyType::TokenFortuneWheel, 0, CurrencySource::Debug);
	return open<ScreenFortuneWheel>();
}

void schedule_event(double seconds_from_now)
{
	set_remote(ABVariables::VIDEO_EVENT_TYPE, "FortuneWheel");
	set_remote(ABVariables::VIDEO_EVENT_DATE_ACTIVE, Main::Date().add_seconds(seconds_from_now).text());
}

// A place of the game that offers a reward for a video.
struct Requester {
	const char* name;
	InterfacePiece* (*open)();   // returns the piece with the video button
	double (*measure)();         // the number that the reward changes
	double (*gain)();            // the expected change of that number
	void (*collect)() = nullptr; // the touches after the video, if any
};

const Requester REQUESTERS[] = {
    {"shop",
     []() -> InterfacePiece* {
	     ScreenShop& screen = ScreenManager::is_active<ScreenShop>() ? *wait_for<ScreenShop>() : open_shop();
	     drag_shop_to_end();
	     return screen.get_widget<WidgetShopRowVideo>(ShopCategory::Video);
     },
     &coins, [] { return ProductManager::get_amount_currency_soft_video(); }},
    {"wheel", []() -> InterfacePiece* { return open_wheel(); },
     [] { return balance(CurrencyType::TokenFortuneWheel); }, [] { return 1.0; }},
    {"short of coins",
     []() -> InterfacePiece* { return open<PopupNotEnoughCurrencySoft>(short_of(CurrencyType::Soft)); },
     &coins, [] { return ProductManager::get_amount_currency_soft_video(); }},
    {"short of coins for a candy",
     []() -> InterfacePiece* {
	     set_remote(ABVariables::POPUP_NOT_ENOUGH_CURRENCY_SOFT_EXCHANGE_IS_CANDY_ACTIVE, true);
	     set_coins(quick_buy()->get_price().Amount() - 1);
	     for (int i = 0; i < 4; ++i) BoardManager::free_up_socket();
	     tap(quick_buy(), "on_purchase_click");
	     return wait_for<PopupNotEnoughCurrencySoft>();
     },
     [] {
	     return double(BoardManager::get_candy_box(CandySource::Video) || count_candies(CandySource::Video));
     },
     [] { return 1.0; }},
    {"short of gems",
     []() -> InterfacePiece* { return open<PopupNotEnoughCurrencyPremium>(short_of(CurrencyType::Premium)); },
     &gems, [] { return 3.0; }, [] { tap(wait_for<PopupReward>(), "on_claim_click"); }},
    {"box upgrade",
     []() -> InterfacePiece* {
	     if (!BoardManager::get_candy_box(CandySource::Debug))
		     BoardManager::create_candy_box(CandyBoxType::VideoUpgrade, CandySource::Debug);
	     PopupCandyUpgrade* const popup = wait_for<PopupCandyUpgrade>();
	     CHECK(shows(popup, "Get 16 candies instead of one!"));
	     return popup;
     },
     [] { return double(QueueManager::NumQueued() >= 12); }, [] { return 1.0; }},
    {"purchase upgrade",
     []() -> InterfacePiece* {
	     offer_quick_buy_upgrades();
	     set_remote(ABVariables::PRODUCT_CANDY_VIDEO_UPGRADE_COOLDOWN_MIN, 0.f);
	     set_remote(ABVariables::PRODUCT_CANDY_VIDEO_UPGRADE_COOLDOWN_MAX, 0.f);
	     // Boxes that drop during the video must not fill the board, or the candy would be queued.
	     while (const Ptr<CandyBox> box = BoardManager::get_candy_box()) BoardManager::remove(box);
	     tap(quick_buy(), "on_purchase_click");
	     return wait_for<PopupCandyUpgrade>();
     },
     [] {
	     const Ptr<Candy> candy = BoardManager::get_candy(CandySource::VideoUpgradeQuickBuy);
	     return candy ? double(candy->Definition()->Level() - quick_buy()->Level()) : 0;
     },
     [] { return 1.0; }},
    {"reward exchange",
     []() -> InterfacePiece* {
	     static PopupReward* s_popup = nullptr;
	     if (s_popup) wait_for<PopupReward>(); // the unclaimed reward comes back
	     while (Statistics::NumRewards() < RewardManager::MIN_INCENT_NUM)
		     RewardManager::create_reward(CurrencyType::Treat, RewardSource::Quest)->claim();
	     // There is no offer when the draw for the exchange is not a currency.
	     for (int draw = 0; draw < 20 && (!s_popup || !find_button(s_popup, "on_watch_video_click"));
	          ++draw) {
		     PopupManager::dismiss_all();
		     run_for(1);
		     s_popup = open<PopupReward>(
		         {RewardManager::create_reward(TierType::Bronze, CurrencyType::Treat, RewardSource::Quest),
		          UISource::DebugMenu});
	     }
	     return s_popup;
     },
     [] { return double(RewardManager::NumRewardsExchanged()); }, [] { return 1.0; },
     [] {
	     tap(wait_for<PopupReward>(), "on_claim_click");
	     run_for(5);
	     CHECK_FALSE(PopupManager::is_active<PopupReward>()); // the old reward is gone
     }},
    {"profit boost", []() -> InterfacePiece* { return open<PopupProfitBoost>(); },
     [] { return double(ProfitBoostManager::get_num_videos_remaining(economy_test::EARTH)); },
     [] { return -1.0; }},
    {"VIP club",
     []() -> InterfacePiece* {
	     UITemplateManager::register_dormant<PopupVideoVIP>();
	     UITemplateManager::register_dormant<ScreenVIP>();
	     PopupVideoVIP::set_pending(
	         std::make_shared<RewardCurrency>(CurrencyType::Premium, 4, RewardSource::VideoEvent));
	     PopupManager::queue_pending_popups(UISource::DebugMenu, 0.1);
	     return wait_for<PopupVideoVIP>();
     },
     &gems, [] { return 4.0; },
     [] {
	     tap(wait_for<PopupVideoVIP>(), "on_claim_click");
	     wait_for<ScreenVIP>();
     }},
};

} // namespace

TEST_CASE("videos: each video button pays once for a watched video, and nothing for a failed or closed one")
{
	for (const Requester& requester : REQUESTERS)
		GameFolder().play([&] {
			CAPTURE(std::string(requester.name));
			start_connected(15);
			// A dropped box with an offer of its own would open a popup between the steps below.
			set_remote(ABVariables::CANDY_VIDEO_BOX_UPGRADE_OFFER_CHANCE, 0.f);
			const auto check_unpaid = [&](AdStep step, AdOutcome outcome, void (*play)()) {
				InterfacePiece* const piece = requester.open();
				const double before = requester.measure();
				set_ad_outcome(step, outcome);
				tap(piece, "on_watch_video_click");
				play();
				run_until([] { return PopupManager::is_any_active() && !UIManager::IsIncentPending(); }, 20);
				CHECK(requester.measure() == before);
				CHECK_FALSE(UIManager::IsInputLocked());
				set_ad_outcome(step, AdOutcome::Works);
				run_for(0.5);
				if (auto* const popup = PopupManager::get<PopupVideoNotReady>())
					tap(popup, "on_dismiss_click");
				run_for(0.5);
			};
			check_unpaid(AdStep::LoadVideo, AdOutcome::Works, &close_video_early);
			check_unpaid(AdStep::RewardVideo, AdOutcome::Fails, &watch_video);
			check_unpaid(AdStep::LoadVideo, AdOutcome::Fails, [] { run_for(0.1); });
			check_unpaid(AdStep::LoadVideo, AdOutcome::Hangs, [] { run_for(0.1); });
			CHECK(IncentivizeManager::NumVideosWatched() == 0);

			InterfacePiece* const piece = requester.open();
			const double before = requester.measure();
			tap(piece, "on_watch_video_click", 4);
			CHECK((is_video_showing() && !PopupManager::is_any_active())); // nothing opens beneath it
			watch_video();
			if (requester.collect) requester.collect();
			run_for(3);
			CHECK(requester.measure() == before + requester.gain());
			CHECK(IncentivizeManager::NumVideosWatched() == 1);
			CHECK(IncentivizeManager::TimeVideo() > 0);
			CHECK_FALSE(PopupManager::is_active<PopupVideoNotReady>());
			CHECK_FALSE(PopupManager::is_active<PopupCandyUpgrade>());
		});
}

TEST_CASE("videos: the game starts and pays for a watched video where no thread can be started")
{
	GameFolder().play([] {
		const NoThreads no_threads;
		start_connected(15);
		tap(open_wheel(), "on_watch_video_click");
		watch_video();
		run_for(3);
		CHECK(balance(CurrencyType::TokenFortuneWheel) == 1);
	});
}

TEST_CASE("videos: a popup reports a video that never loads, and closes by itself")
{
	GameFolder().play([] {
		start_connected(15);
		set_ad_outcome(AdStep::LoadVideo, AdOutcome::Hangs);
		tap(open_wheel(), "on_watch_video_click");
		run_until([] { return PopupManager::is_active<PopupVideoNotReady>(); },
		          UIManager::INCENT_TIMEOUT + 1);
		run_until([] { return !PopupManager::is_any_active(); }, 10); // it closes by itself
		CHECK(balance(CurrencyType::TokenFortuneWheel) == 0);
	});
}

TEST_CASE("videos: returning after a video's length pays once, even if the ad network reports nothing")
{
	GameFolder().play([] {
		start_connected(15);
		set_ad_outcome(AdStep::LoadVideo, AdOutcome::Hangs);
		tap(open_wheel(), "on_watch_video_click", 1);
		engine::Loop::current().pause(true);
		Player::step();
		engine::Loop::current().pause(false);
		Player::step(1, /*delta=*/30); // no frames ran while the window was minimised
		run_for(20);
		CHECK(balance(CurrencyType::TokenFortuneWheel) == 1);
		CHECK_FALSE(UIManager::IsIncentPending());
	});
}

TEST_CASE("videos: remote values control which candies are offered for a video")
{
	GameFolder().play([] {
		start_connected(15);
		BoardManager::add_sockets(8);
		const int32_t highest = PlayerManager::get_candy_level_max();
		CHECK_FALSE(IncentivizeManager::get_definition_free_candy());
		set_remote(ABVariables::PRODUCT_CANDY_VIDEO_FREE_ACTIVE, true);
		set_remote(ABVariables::PRODUCT_CANDY_VIDEO_FREE_LEVEL_SUBTRAHENDS, "5,-2|15,1|16,3");
		CHECK(IncentivizeManager::get_definition_free_candy()->Level() == highest - 1);

		VideoOfferCandy offer(CandyManager::get_definition(2), 1);
		CHECK(offer.complete(1));
		CHECK_FALSE(offer.complete(1));
		CHECK(BoardManager::get_candy_box(CandySource::Video));

		// Declining the upgrade buys the plain candy. The cooldown then prevents another offer.
		offer_quick_buy_upgrades();
		const double price = quick_buy()->get_price().Amount();
		tap(quick_buy(), "on_purchase_click");
		tap(wait_for<PopupCandyUpgrade>(), "on_claim_click", 0.5);
		CHECK(coins() == 1e9 - price);
		tap(quick_buy(), "on_purchase_click");
		CHECK(count_candies(CandySource::QuickBuy) == 2);

		set_remote(ABVariables::CANDY_VIDEO_BOX_UPGRADE_OFFER_CHANCE, 1.f);
		set_remote(ABVariables::CANDY_VIDEO_BOX_UPGRADE_NUM_CANDY, 1);
		set_remote(ABVariables::CANDY_VIDEO_BOX_UPGRADE_LEVEL_DELTA_MAX, -5); // no better than the plain box
		CHECK(IncentivizeManager::get_candy_box_type() == CandyBoxType::Default);
	});
}

TEST_CASE("video events: the fortune wheel pays for a limited number of videos during each event")
{
	static int s_changes = 0;
	GameFolder().play([] {
		economy_test::set_device_hours(5);
		start_connected(15);
		UITemplateManager::register_dormant<PopupVideoEventState>();
		VideoEventManager::on_video_event_state_changed_event.add<+[] { ++s_changes; }>();
		set_remote(ABVariables::VIDEO_EVENT_LIMIT, 1); // the game allows at least 3
		schedule_event(5);
		run_for(2);
		CHECK(VideoEventManager::FeatureState() == FeatureState::Invalid);
		PopupVideoEventState* const popup = wait_for<PopupVideoEventState>();
		CHECK(s_changes == 1);
		CHECK(std::abs(VideoEventManager::SecondsRemaining() - DAY) < 5);
		tap(popup, "on_go_click");
		wait_for<ScreenFortuneWheel>();

		for (int video = 0; video < 3; ++video) {
			CHECK(shows(open_wheel(), std::to_string(3 - video) + " of 3 videos left"));
			tap(open_wheel(), "on_watch_video_click");
			watch_video();
			CHECK(balance(CurrencyType::TokenFortuneWheel) == 1);
		}
		CHECK_FALSE(find_button(open_wheel(), "on_watch_video_click"));
		PopupVideoEventState::IsPending() = true;
		CHECK_FALSE(PopupVideoEventState::show_if_pending(UISource::DebugMenu)); // shown once for each event

		economy_test::stay_away(DAY);
		CHECK(s_changes == 2);
		CHECK(VideoEventManager::ActiveVideoEventType() == VideoEventType::Invalid);
		schedule_event(-HOUR);
		run_for(1.5);
		CHECK(VideoEventManager::NumVideosRemaining() == 3);
	});
}

TEST_CASE("videos: a video still pays if the player left its screen while it was loading")
{
	const Requester festival{"festival",
	                         []() -> InterfacePiece* {
		                         unlock_festivals();
		                         return open<ScreenFestivalObjectives>();
	                         },
	                         [] { return balance(CurrencyType::Festival); },
	                         [] { return double(ABVariables::FESTIVAL_VIDEO_AMOUNT.Value()); }};
	for (const Requester& requester : {REQUESTERS[0], REQUESTERS[1], festival})
		GameFolder().play([&] {
			CAPTURE(std::string(requester.name));
			start_with_festivals();
			start_connected(15);
			PopupManager::dismiss_all();
			InterfacePiece* const piece = requester.open();
			const engine::Ref<ScreenBase> screen = ScreenManager::get_active();
			const double before = requester.measure();
			tap(piece, "on_watch_video_click");
			Player::tap(engine::Key::Escape);
			watch_video();
			run_for(1);
			REQUIRE_FALSE(screen->is_enabled());
			CHECK(requester.measure() == before + requester.gain());
		});
}

TEST_CASE("videos: a save right after the gem popup's video contains the gems")
{
	GameFolder folder;
	folder.play_and_kill([] {
		start_connected(15);
		set_gems(0);
		tap(open<PopupNotEnoughCurrencyPremium>(short_of(CurrencyType::Premium)), "on_watch_video_click");
		watch_video();
		Main::save();
		REQUIRE(SaveSystem::finish_writing());
	});
	folder.play([] {
		run_to_habitat();
		CHECK(gems() == 3);
	});
}
