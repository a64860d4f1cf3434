// What the animals pay while the game runs and while the player is away.
#include "framework/iap/iap_manager.h"
#include "framework/services/variables/ab_variable.h"
#include "framework/services/variables/ab_variables.h"
#include "game/board/board_manager.h"
#include "game/board/candy.h"
#include "game/board/candy_manager.h"
#include "game/economy/player/vip_manager.h"
#include "game/economy/profit/profit_info.h"
#include "game/economy/profit/profit_manager.h"
#include "game/economy/ui/popup_welcome_back.h"
#include "game/hud/flyoffs/flyoff_manager.h"
#include "game/rewards/ui/screen_rewards.h"
#include "game/shop/product_manager.h"
#include "game/shop/products/currencies/product_welcome_back.h"
#include "game/shop/products/real_money/product_iap.h"
#include "game/shop/ui/popups/popup_purchase_successful.h"
#include "game/shop/ui/products/widget_product_welcome_back.h"
#include "game/text/number_texts.h"
#include "game/ui/popups/popup_generic_message.h"
#include "tests/game/economy/economy_fixture.h"
#include "tests/support/touch.h"

using namespace economy_test;

static void boost(Animal& animal, double seconds)
{
	animal.FeedBoost()->start(seconds);
	animal.FeedBoost()->update_coefficient(2);
	animal.set_dirty();
	Player::step(2);
}

// Profit is paid in whole cycles, so the payment for each period may be off by one cycle.
static void check_profit(double actual, double expected, double tolerance)
{
	CAPTURE(actual);
	CAPTURE(expected);
	CHECK(std::abs(actual - expected) <= tolerance);
}

TEST_CASE("animals pay while the game runs, twice as much after a meal")
{
	GameFolder().play([] {
		wait_until_playable();
		const double start = coins();
		run_for(3);
		CHECK(coins() == start);
		CHECK(ProfitManager::IsFirstTick());

		const Ptr<Animal> tiger = adopt();
		const double rate = tiger->ProfitPerSecond();
		CHECK_FALSE(ProfitManager::IsFirstTick());
		CHECK(ProfitManager::ProfitPerSecond() == rate);
		run_for(2 * tiger->Maturation() + 0.5);
		CHECK(coins() == start + 2 * tiger->Profit());

		tiger->assign_feed_goal(1);
		REQUIRE(
		    tiger->feed(BoardManager::create_candy(CandyManager::get_definition(1), CandySource::UnitTest)));
		Player::step();
		CHECK(ProfitManager::ProfitPerSecondBonus() == rate);
		CHECK(ProfitManager::MaxProfitPerSecond() == 2 * rate);
		CHECK(ProfitManager::get_max_profit_per_second_no_timed_bonus(CurrencyType::Soft) == rate);
	});
}

TEST_CASE("ten hours away pay for eight hours and the rest of a feed boost, once, with the VIP bonus")
{
	GameFolder folder;
	folder.play([] {
		set_device_hours(0);
		wait_until_playable();
		give(CurrencyType::VIPTime, 24);
		boost(*adopt(), 20 * MINUTE);
	});
	const auto come_back = [] {
		set_device_hours(10);
		wait_until_playable();
		REQUIRE(VIPManager::CoefficientOfflineProfit() == 0.1);
		const Ptr<Animal> tiger = AnimalManager::get_animal(AnimalType::Tiger);
		const double expected = (2 * 20 * MINUTE + 8 * HOUR) * tiger->ProfitPerSecond() * 1.1;
		check_profit(coins() - CurrencyManager::get_amount_start(CurrencyType::Soft), expected,
		             5 * tiger->Profit());
	};
	folder.play_and_kill([&] { // The game is killed before it has saved.
		come_back();
		CHECK(ProfitManager::OfflineSeconds() == doctest::Approx(10 * HOUR).epsilon(0.001));
		CHECK(shows(wait_for<PopupWelcomeBack>(), "VIP bonus"));
	});
	folder.play_and_kill([&] { // The game is killed after it has saved.
		come_back();
		wait_for<PopupWelcomeBack>();
		Main::save();
		REQUIRE(SaveSystem::finish_writing());
	});
	folder.play(come_back);
}

TEST_CASE("feed boosts that end while the game is minimised are each paid up to their own end")
{
	GameFolder().play([] {
		wait_until_playable();
		const Ptr<Animal> tiger = adopt();
		const Ptr<Animal> wolf = adopt(AnimalType::WolfGrey);
		boost(*tiger, 10 * MINUTE);
		boost(*wolf, 50 * MINUTE);
		stay_away(HOUR);
		const double expected =
		    70 * MINUTE * tiger->ProfitPerSecond() + 110 * MINUTE * wolf->ProfitPerSecond();
		check_profit(ProfitManager::OfflineProfit(), expected, 3 * (tiger->Profit() + wolf->Profit()));
		CHECK(ProfitManager::ProfitPerSecondBonus() == 0);
	});
}

TEST_CASE("setting the device's clock back pays nothing and takes nothing")
{
	for (const double hours_back : {1, 48}) {
		CAPTURE(hours_back);
		GameFolder folder;
		folder.play([] {
			set_device_hours(100);
			wait_until_playable();
			adopt();
		});
		const auto check_nothing_changed = [](double coins_before, double time_before) {
			CHECK(coins() >= coins_before);
			CHECK(coins() <= coins_before + AnimalManager::get_animal(AnimalType::Tiger)->Profit());
			CHECK(ProfitManager::get_profit_info(EARTH)->PreviousTickTime() >= time_before);
		};
		folder.play([&] {
			set_device_hours(100 - hours_back); // while the game is closed
			const double stored = SaveSystem::get_double("ProfitInfo::PreviousTickTimeEarth");
			REQUIRE(stored > 0);
			wait_until_playable();
			check_nothing_changed(CurrencyManager::get_amount_start(CurrencyType::Soft), stored);

			const double before = coins();
			const double time = ProfitManager::get_profit_info(EARTH)->PreviousTickTime();
			stay_away(-hours_back * HOUR); // and while it is minimised
			run_for(1);
			check_nothing_changed(before, time);
		});
	}
}

TEST_CASE("a clock that was set back while the game was minimised stops the income only until it is right")
{
	GameFolder().play([] {
		set_device_hours(100);
		wait_until_playable();
		adopt();
		run_for(1);
		const auto earns = [] {
			const double before = coins();
			run_for(20);
			return coins() > before;
		};
		stay_away(-48 * HOUR);
		CHECK_FALSE(earns());
		engine::Date::set_utc_now(engine::Date::utc_now().add_seconds(48 * HOUR));
		CHECK(earns());
	});
}

TEST_CASE("the first payment after an absence does not raise the best income")
{
	GameFolder().play([] {
		wait_until_playable();
		adopt();
		run_for(1);
		ProfitInfo& info = *ProfitManager::get_profit_info(EARTH);
		const double best = info.MaxProfitPerSecond();
		info.pause();
		run_for(0.1);
		info.unpause();
		for (const double expected : {best, 1e6}) {
			info.set_profit(0, 1e6, 1e6, 1);
			CHECK(info.MaxProfitPerSecond() == expected);
		}
	});
}

// ---- The welcome-back popup

static void leave_for_a_night(GameFolder& folder, int32_t level)
{
	folder.play([=] {
		set_device_hours(0);
		wait_until_playable();
		PlayerManager::set_Level(level);
		adopt();
	});
}

static void play_after_a_night(int32_t level, const std::function<void()>& script)
{
	GameFolder folder;
	leave_for_a_night(folder, level);
	folder.play([&] {
		set_device_hours(6);
		wait_until_playable();
		script();
	});
}

TEST_CASE("the welcome-back product pays twice the offline profit")
{
	play_after_a_night(7, [] {
		hadrix::ABVariables::PRODUCT_WELCOME_BACK_PRICE->var_value_changed_listener(5.f);
		ProductManager::setup();
		wait_for<PopupWelcomeBack>();
		stay_away(HOUR);
		PopupWelcomeBack* const popup = wait_for<PopupWelcomeBack>();
		const double offline = ProfitManager::OfflineProfit();
		const double before = coins();
		tap(popup->object().in_children<WidgetProductWelcomeBack>().get(), "on_purchase_click");
		check_profit(coins() - before, 2 * offline, offline / 100);
	});
}

TEST_CASE("the welcome-back popup shows what was paid, and does not open after a short absence")
{
	play_after_a_night(1, [] {
		PopupWelcomeBack* const popup = wait_for<PopupWelcomeBack>();
		const double offline = ProfitManager::OfflineProfit();
		CHECK(shows(popup, "$" + StringHelper::to_string(offline, 2, true)));
		CHECK_FALSE(find_button(popup, "on_watch_video_click"));
		CHECK_FALSE(popup->on_incent_complete(IncentType::VideoWelcomeBack, 1));

		tap(popup, "on_claim_click", 0.5);
		CHECK_FALSE(PopupManager::is_active<PopupWelcomeBack>());
		CHECK(coins() < offline + 200);

		stay_away(5 * MINUTE);
		run_for(2);
		CHECK_FALSE(PopupManager::is_active<PopupWelcomeBack>());
		stay_away(11 * MINUTE);
		wait_for<PopupWelcomeBack>();
	});
}

TEST_CASE("a welcome-back popup that was left open shows and doubles the amount of the next absence")
{
	for (const bool is_covered : {false, true})
		play_after_a_night(5, [=] {
			wait_for<PopupWelcomeBack>();
			const double first = ProfitManager::OfflineProfit();
			if (is_covered)
				PopupManager::show<PopupGenericMessage>({std::string(), std::string(), UISource::DebugMenu});
			run_for(0.5);
			stay_away(HOUR);
			if (is_covered) tap(PopupManager::get<PopupGenericMessage>(), "on_dismiss_click");
			PopupWelcomeBack* const popup = wait_for<PopupWelcomeBack>();
			const double second = ProfitManager::OfflineProfit();
			REQUIRE(second < first / 2);
			CHECK(shows(popup, "$" + StringHelper::to_string(second, 2, true)));

			run_until([&] { return find_button(popup, "on_watch_video_click"); }, 7);
			const double before = coins();
			watch_video_of(popup);
			wait_for<PopupWelcomeBack>();
			check_profit(coins() - before, second, first / 100);
		});
}

TEST_CASE("a welcome-back popup that a late purchase closed shows the amount of the next absence")
{
	play_after_a_night(5, [] {
		start_ads();
		run_until(&hadrix::IAPManager::IsInitialized);
		wait_for<PopupWelcomeBack>();
		const ProductIAP& pack = *ProductManager::get_product(ProductTypeIAP::PackFestival);
		hadrix::IAPManager::on_receipt_validated_event({.sku = pack.OfferID()}, pack.Offer());
		auto* const thanks = wait_for<PopupPurchaseSuccessful>();
		run_until([&] { return !thanks->IsInputDisabled(); });
		tap(thanks, "on_dismiss_click");
		wait_for<ScreenRewards>(); // the pack's crate
		const auto is_home = [] { return ScreenManager::is_home_idle() && !PopupManager::is_any_active(); };
		for (int32_t press = 0; press < 9 && !is_home(); ++press) {
			Player::tap(engine::Key::Escape);
			run_for(1.5);
		}
		stay_away(HOUR);
		const double second = ProfitManager::OfflineProfit();
		CHECK(shows(wait_for<PopupWelcomeBack>(), "$" + StringHelper::to_string(second, 2, true)));
	});
}

TEST_CASE("from level 5 a video doubles the profit of the welcome-back popup once")
{
	play_after_a_night(5, [] {
		PopupWelcomeBack* const popup = wait_for<PopupWelcomeBack>();
		const double offline = ProfitManager::OfflineProfit();
		CHECK_FALSE(find_button(popup, "on_watch_video_click")); // disabled in the first seconds of a session
		tap(popup, "on_watch_video_unavailable_click", 0.3);
		CHECK(shows(FlyoffManager::Data(), "Not ready yet"));
		run_until([&] { return find_button(popup, "on_watch_video_click"); }, 7);

		watch_video_of(popup);
		wait_for<PopupWelcomeBack>();
		check_profit(coins(), 2 * offline + 100, 50);
		CHECK(shows(popup, "$" + StringHelper::to_string(2 * offline, 2, true)));
		CHECK_FALSE(find_button(popup, "on_watch_video_click"));

		run_for(0.5); // The result takes no input for its first second.
		Player::tap(engine::Key::Escape);
		run_for(1);
		CHECK_FALSE(PopupManager::is_active<PopupWelcomeBack>());
		CHECK(PopupWelcomeBack::BoostSourcePending() == BoostSource::Invalid);
	});
}

TEST_CASE("a hand that taps on and on doubles the profit as soon as it can, and still sees the result")
{
	GameFolder folder;
	leave_for_a_night(folder, 5);
	folder.play([] {
		set_device_hours(6);
		start_ads();
		PopupWelcomeBack* const popup = wait_for<PopupWelcomeBack>();
		const double offline = ProfitManager::OfflineProfit();
		const engine::Vec2 place =
		    Player::place_of(find_button(popup, "on_watch_video_unavailable_click")->object());
		const auto tap_on = [&] {
			Player::click(place);
			run_for(0.17);
		};
		while (!find_button(popup, "on_watch_video_click")) tap_on();
		tap_on(); // The first tap that can be taken.
		CHECK_FALSE(PopupManager::is_active<PopupWelcomeBack>());
		while (!PopupManager::is_active<PopupWelcomeBack>()) tap_on();
		for (int taps = 0; taps < 4; ++taps) tap_on();
		CHECK(shows(popup, "Doubled!"));
		CHECK(PopupManager::is_active<PopupWelcomeBack>());
		CHECK(ScreenManager::is_home_idle()); // No tap went through to the map.
		check_profit(coins(), 2 * offline + 100, 50);
	});
}

TEST_CASE("the welcome-back popup doubles nothing after a video that was closed, failed or timed out")
{
	play_after_a_night(5, [] {
		start_ads();
		for (const AdOutcome loading : {AdOutcome::Works, AdOutcome::Fails, AdOutcome::Hangs}) {
			PopupWelcomeBack* const popup = wait_for<PopupWelcomeBack>();
			run_for(7); // until the video button is usable
			set_ad_outcome(AdStep::LoadVideo, loading);
			tap(popup, "on_watch_video_click");
			if (loading == AdOutcome::Works) close_video_early();
			run_for(25);
		}
		const double offline = ProfitManager::OfflineProfit();
		CHECK(shows(wait_for<PopupWelcomeBack>(), "$" + StringHelper::to_string(offline, 2, true)));
		CHECK(coins() < 1.5 * offline);
	});
}

TEST_CASE("a welcome-back product with a price replaces the video")
{
	play_after_a_night(7, [] {
		wait_for<PopupWelcomeBack>();
		hadrix::ABVariables::PRODUCT_WELCOME_BACK_PRICE->var_value_changed_listener(5.f);
		ProductManager::get_first<ProductWelcomeBack>()->setup();
		stay_away(HOUR);
		PopupWelcomeBack* const popup = wait_for<PopupWelcomeBack>();
		REQUIRE(PopupWelcomeBack::BoostSourcePending() == BoostSource::Product);
		CHECK_FALSE(find_button(popup, "on_watch_video_click"));
		tap(popup, "on_claim_click");
		CHECK(ProductWelcomeBack::DeclineCounter() == 1);

		stay_away(HOUR);
		wait_for<PopupWelcomeBack>();
		const double gems_before = gems();
		const double coins_before = coins();
		tap(popup->object().in_children<WidgetProductWelcomeBack>().get(), "on_purchase_click", 0.5);
		CHECK(gems() == gems_before - 5);
		CHECK(coins() >= coins_before + ProfitManager::OfflineProfit());
		CHECK(shows(popup, "Doubled!"));
		tap(popup, "on_claim_click");
		CHECK(ProductWelcomeBack::DeclineCounter() == 0);
	});
}
