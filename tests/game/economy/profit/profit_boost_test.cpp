// Profit boosts, their upgrades and the bonus, with the dormant popups that sell them.
#include "game/base/timed_effect.h"
#include "game/economy/profit/profit_boost_bonus.h"
#include "game/economy/profit/profit_boost_manager.h"
#include "game/economy/profit/profit_manager.h"
#include "game/economy/ui/popup_profit_boost.h"
#include "game/economy/ui/popup_profit_boost_upgrades.h"
#include "game/enums/ui_source.h"
#include "game/hud/bars/hud.h"
#include "game/hud/bars/hud_top.h"
#include "game/shop/ui/popups/popup_not_enough_currency_premium.h"
#include "game/ui/managers/ui_template_manager.h"
#include "tests/game/economy/economy_fixture.h"
#include "tests/support/touch.h"

using namespace economy_test;
using Boosts = ProfitBoostManager;

static void check_hours_left(double hours)
{
	CHECK(std::abs(Boosts::get_seconds_remaining(EARTH) - hours * HOUR) < 20);
}

TEST_CASE("a profit boost is paid once by token, gems or video, and its daily counts reset at 04:00 UTC")
{
	GameFolder().play([] {
		set_device_hours(5);
		wait_until_playable();
		const double rate = adopt()->ProfitPerSecond();
		give(CurrencyType::TokenProfitBoost, 1);
		const double gems_at_start = gems();

		PopupProfitBoost* const popup = open<PopupProfitBoost>();
		CHECK_FALSE(find_button(popup, "on_watch_video_click"));
		CHECK_FALSE(shows(popup, "-")); // no timer without a boost
		tap(popup, "on_purchase_click", 0.5);
		CHECK(balance(CurrencyType::TokenProfitBoost) == 0);
		CHECK(gems() == gems_at_start);
		CHECK(Boosts::get_num_tokens_used(EARTH) == 1);
		CHECK(ProfitManager::ProfitPerSecond() == 2 * rate);
		check_hours_left(4);

		watch_video_of(popup);
		run_until([] { return PopupManager::is_active<PopupProfitBoost>(); }, 5);
		run_for(2);
		check_hours_left(8);
		CHECK(Boosts::get_num_videos_remaining(EARTH) == 5);
		CHECK_FALSE(find_button(popup, "on_watch_video_click")); // Today's extension is used.
		CHECK(shows(popup, "Profit boost activated!"));

		stay_away(22.9 * HOUR);
		CHECK(ProfitManager::ProfitPerSecond() == rate);
		CHECK_FALSE(Boosts::get_boost_is_valid(EARTH));
		popup->on_purchase_click();
		CHECK(gems() == gems_at_start - 20);
		CHECK(Boosts::get_num_purchases_made(EARTH) == 1);
		CHECK(Boosts::get_num_additions_remaining(EARTH) == 0);
		check_hours_left(4);

		popup->on_purchase_click(); // 5 gems are left
		CHECK(PopupManager::is_active<PopupNotEnoughCurrencyPremium>());
		check_hours_left(4);

		stay_away(0.2 * HOUR);
		CHECK(Boosts::get_num_additions_remaining(EARTH) == 1);
		CHECK(Boosts::get_num_purchases_made(EARTH) + Boosts::get_num_tokens_used(EARTH) +
		          Boosts::get_num_videos_watched(EARTH) ==
		      0);
	});
}

TEST_CASE("the top bar's boost button, hidden in the shipped game, opens the boost's popup")
{
	GameFolder().play([] {
		wait_until_playable();
		CHECK_FALSE(find_button(HUD::Top(), "on_profit_boost_click"));
		UITemplateManager::register_dormant<PopupProfitBoost>();
		HUD::Top()->get_buttons("on_profit_boost_click").at(0)->object().set_active(true);
		run_for(0.5); // until the top bar has made room for the button
		tap(HUD::Top(), "on_profit_boost_click", 0.5);
		REQUIRE(PopupManager::is_active<PopupProfitBoost>());
		CHECK(PopupManager::get_active()->ShowSource() == UISource::HUDTopButtonProfitBoost);
	});
}

TEST_CASE("upgrades change a running profit boost, which then ends at its new time")
{
	GameFolder().play([] {
		wait_until_playable();
		Boosts::activate_boost(EARTH, ProfitBoostSource::Video);
		stay_away(4 * HOUR - 10);
		CHECK(Boosts::is_expiring(EARTH));

		const double gems_at_start = gems();
		PopupProfitBoostUpgrades* const popup = open<PopupProfitBoostUpgrades>();
		tap(popup, "on_upgrade_duration_click");
		tap(popup, "on_upgrade_multiplier_click");
		tap(popup, "on_upgrade_multiplier_click", 0.5);
		CHECK(gems() == gems_at_start - 5 - 5 - 6);
		CHECK(Boosts::ActiveProfitBoost()->Coefficient() == 2 + 2 * double(0.1f));
		CHECK(shows(popup, "2.2x"));

		run_for(12);
		CHECK(Boosts::get_boost_is_valid(EARTH));
		stay_away(595);
		run_until([] { return !Boosts::get_boost_is_valid(EARTH); }, 10);
		CHECK(Boosts::get_seconds_remaining(EARTH) == 0);
	});
}

TEST_CASE("a profit boost that is loaded from the save lasts at most twice its duration")
{
	GameFolder folder;
	folder.play([] {
		wait_until_playable();
		Boosts::activate_boost(EARTH, ProfitBoostSource::Video);
		SaveSystem::set_double("ProfitBoostManager::ProfitMultiplierEffectEarthTimeEnd",
		                       Main::CurrentTime() + 9 * HOUR);
		SaveSystem::set_int("ProfitBoostManager::UpgradeLevelDurationEarth", -5);
	});
	folder.play([] {
		wait_until_playable();
		check_hours_left(8);
	});
}

TEST_CASE("a profit boost that ends while the game is minimised or closed is paid up to its end")
{
	const auto start_boost = [] {
		Boosts::activate_boost(EARTH, ProfitBoostSource::Video);
		Player::step(3);
	};
	const auto check_paid = [](double hours) { // The boost doubles the profit of four hours.
		const double rate = AnimalManager::get_animal(AnimalType::Tiger)->ProfitPerSecondNoTimedBonus();
		CHECK(ProfitManager::OfflineProfit() == doctest::Approx((hours + 4) * HOUR * rate).epsilon(0.01));
		CHECK(ProfitManager::ProfitPerSecondBonus() == 0);
	};
	GameFolder folder;
	folder.play([&] {
		set_device_hours(5);
		wait_until_playable();
		adopt();
		start_boost();
		stay_away(6 * HOUR);
		check_paid(6);
		start_boost();
	});
	folder.play([&] {
		set_device_hours(5 + 6 + 7);
		wait_until_playable();
		check_paid(7);
	});
}

TEST_CASE("in a session that never pauses, each boost bonus is followed by another")
{
	GameFolder().play([] {
		set_device_hours(0);
		wait_until_playable();
		int num_offers = 0;
		bool was_offered = false;
		for (int hour = 0; hour < 17 * 24; ++hour) { // two waits of up to 7 days, and the day between them
			engine::Date::set_utc_now(engine::Date::utc_now().add_seconds(HOUR));
			Player::step(1, HOUR);
			Player::step(3);
			const bool is_offered = Boosts::ProfitBoostBonus();
			num_offers += is_offered && !was_offered;
			was_offered = is_offered;
		}
		CHECK(num_offers >= 2);
	});
}

TEST_CASE("an unused boost bonus returns one tier higher, survives a restart and multiplies the boost")
{
	const auto wait_for_offer = [] {
		const double days = Boosts::SecondsUntilBonusAvailable() / DAY;
		CHECK((days > 2.9 && days <= 7));
		stay_away(Boosts::SecondsUntilBonusAvailable() + 1);
		REQUIRE(Boosts::ProfitBoostBonus());
	};
	GameFolder folder;
	folder.play([&] {
		set_device_hours(0);
		wait_until_playable();
		CHECK(Boosts::get_multiplier(EARTH, /*include_bonus=*/true) == 2);
		wait_for_offer();
		CHECK(Boosts::get_multiplier(EARTH, /*include_bonus=*/true) == 5);
		stay_away(DAY);
		CHECK_FALSE(Boosts::ProfitBoostBonus());
		wait_for_offer();
		CHECK(Boosts::get_bonus_tier(EARTH) == TierType::Silver);
	});
	folder.play([] {
		engine::Date::set_utc_now(Main::BASE_DATE.add_seconds(Boosts::TimeBonusAvailable() + HOUR));
		wait_until_playable();
		CHECK(Boosts::get_bonus_tier(EARTH) == TierType::Silver);
		Boosts::activate_boost(EARTH, ProfitBoostSource::Video);
		CHECK(Boosts::ActiveProfitBoost()->Coefficient() == 10);
		CHECK(Boosts::get_num_additions_remaining(EARTH) == 0);
		stay_away(5 * HOUR);
		CHECK(Boosts::get_bonus_state(EARTH) == ProfitBoostBonusState::Expired);
		CHECK(Boosts::get_multiplier(EARTH, /*include_bonus=*/true) == 2);
	});
}
