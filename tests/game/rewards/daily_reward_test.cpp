// The daily reward, over several starts of the game.
#include "engine/ui/sprite.h"
#include "game/animals/animal_manager.h"
#include "game/enums/animal_source.h"
#include "game/enums/ui_source.h"
#include "game/events/lucky/lucky_event_manager.h"
#include "game/habitat_ui/habitat/screen_habitat.h"
#include "game/rewards/daily/daily_reward_manager.h"
#include "game/rewards/daily/popup_daily_reward.h"
#include "game/rewards/daily/toast_daily_reward.h"
#include "game/rewards/daily/widget_daily_reward.h"
#include "game/shop/product_manager.h"
#include "tests/game/rewards/reward_fixture.h"
#include "tests/support/touch.h"

using namespace reward_fixture;
using Daily = DailyRewardManager;

namespace {

constexpr double HOUR = 3600, DAY = 24 * HOUR;

PopupDailyReward* popup() { return PopupManager::get<PopupDailyReward>(); }

// Starts the game at an hour (UTC) of a day after the first start.
void start_on(int day, double hour)
{
	engine::Date::set_utc_now(Main::BASE_DATE.add_seconds((3000 + day) * DAY + hour * HOUR));
	run_until([] { return Main::IsGamePlayable(); }); // on the map, where a returning player gets popups
	run_for(1);
}

void unlock(GameFolder& folder)
{
	folder.play([] {
		start_on(0, 1);
		AnimalManager::create_animals({AnimalType::Tiger}, AnimalSource::UnitTest); // for offline profit
		PlayerManager::set_Level(Daily::PlayerLevelRequirement());
		ProductManager::set_IsShopUnlocked(true);
		CHECK_FALSE(Daily::IsAvailable()); // not in the first session
		CHECK(Daily::ActiveDay() == -1);
	});
}

// Closes the popups that a returning player gets first.
void wait_for_popup()
{
	run_until(
	    [] {
		    if (!popup() && PopupManager::get_active())
			    PopupManager::get_active()->dismiss(UISource::DebugMenu);
		    return popup();
	    },
	    20);
	run_for(0.5);
}

// Touches the crate marked "Today", or the button below the crates, which does the same.
void collect(bool is_by_crate)
{
	for (engine::UIButton* const button : popup()->get_buttons("on_claim_click")) {
		const bool is_crate = bool(button->object().in_parents<WidgetDailyReward>());
		if (button->object().active_in_hierarchy() && is_crate == is_by_crate)
			return Player::click(button->object());
	}
	FAIL("it is not there");
}

Ptr<RewardBundle> s_claimed;
void remember(const Ptr<RewardBundle>& bundle) { s_claimed = bundle; }

} // namespace

TEST_CASE("the daily reward continues its cycle after a missed day, and a new one comes at 04:00 UTC")
{
	using enum TierType;
	GameFolder folder;
	unlock(folder);
	const std::pair<int, TierType> VISITS[] = {{1, Bronze}, {2, Bronze}, {3, Bronze}, {5, Bronze},
	                                           {6, Silver}, {7, Silver}, {8, Gold},   {9, Bronze}};
	int32_t count = 0;
	for (const auto& [day, tier] : VISITS) {
		CAPTURE(day);
		++count;
		folder.play([&] {
			start_on(day, 4.01);
			RewardBundle::on_reward_bundle_claimed_event.add<&remember>();
			wait_for_popup();
			collect(/*is_by_crate=*/count % 2 == 1);
			watch_rewards_screen();
			CHECK(Daily::NumCollected() == count);
			CHECK(s_claimed->TierType() == tier);
			const bool is_egg = count == 4 || count == 6 || count == 8;
			CHECK(s_claimed->NumRewards() == (is_egg       ? 1
			                                  : count == 1 ? 2
			                                               : RewardManager::get_num_rewards(tier)));

			wait_for_popup(); // The popup returns with a countdown.
			CHECK_FALSE(find_button(popup(), "on_claim_click"));
			CHECK(Daily::ActiveDay() == (count - 1) % 7);
			CHECK(shows(popup(), "Day 1"));
			CHECK(shows(popup(), "Day 7"));
			const auto images = popup()->object().all_in_children<engine::UISprite>(/*with_inactive=*/false);
			CHECK(std::ranges::count(images, "check", &engine::UISprite::sprite_name) ==
			      Daily::ActiveDay() + 1);
		});
	}
	folder.play([] {
		start_on(10, 4 - 20 / HOUR);
		CHECK_FALSE(Daily::build_rewards());
		PopupManager::show<PopupDailyReward>({UISource::DebugMenu});
		run_for(10);
		CHECK_FALSE(Daily::IsAvailable());
		wait_for_popup();
		run_until([] { return find_button(popup(), "on_claim_click"); }, 12);
	});
}

TEST_CASE("collecting the daily reward twice gives it once, and an unclaimed one is offered again")
{
	GameFolder folder;
	unlock(folder);
	folder.play([] {
		start_on(1, 12);
		wait_for_popup();
		tap(popup(), "on_claim_click");
		run_until([] { return ScreenRewards::IsPending(); }, 1);
	});
	folder.play([] {
		start_on(1, 13);
		wait_for_popup();
		tap(popup(), "on_claim_click");
		run_until([] { return ScreenRewards::IsPending(); }, 1);
		// The rewards screen waits while this popup is open.
		PopupManager::show<PopupDailyReward>({UISource::DebugMenu});
		run_for(0.5);
		tap(popup(), "on_claim_click");
		watch_rewards_screen();
		run_for(5);
		CHECK(Daily::NumCollected() == 1);
		CHECK_FALSE(ScreenManager::is_on_stack<ScreenRewards>());
	});
}

TEST_CASE("a daily bundle that another screen has interrupted can be collected again")
{
	GameFolder folder;
	unlock(folder);
	folder.play([] {
		start_on(1, 12);
		wait_for_popup();
		tap(popup(), "on_claim_click");
		run_until([] { return ScreenManager::is_active<ScreenRewards>(); }, 5);
		REQUIRE(Daily::IsAvailable()); // the crate has not opened yet
		ScreenManager::show<ScreenHabitat>({UISource::DebugMenu});
		run_for(5);
		CHECK(Daily::NumCollected() == 0);

		PopupManager::show<PopupDailyReward>({UISource::DebugMenu});
		wait_for_popup();
		tap(popup(), "on_claim_click");
		watch_rewards_screen();
		CHECK(Daily::NumCollected() == 1);
	});
}

TEST_CASE(
    "after a wrong device clock was put right, daily rewards and lucky events come back at the next start")
{
	constexpr int DAYS_AHEAD = 40;
	GameFolder folder;
	unlock(folder);
	folder.play([] { // The device clock is ahead.
		start_on(DAYS_AHEAD, 12);
		wait_for_popup();
		tap(popup(), "on_claim_click");
		watch_rewards_screen();
		REQUIRE(Daily::NumCollected() == 1);
		CHECK(LuckyEventManager::TimeNextEvent() > 0);
	});
	folder.play([] { // The start that notices the change counts it as cheating.
		start_on(2, 12);
		CHECK(Main::IsTimeCheater());
		CHECK(Daily::SecondsRemaining() > 30 * DAY);
	});
	folder.play([] {
		start_on(2, 13);
		CHECK(Daily::SecondsRemaining() < DAY);
		CHECK(LuckyEventManager::SecondsUntilNextEvent() < HOUR);
	});
	folder.play([] {
		start_on(3, 13);
		CHECK(Daily::IsAvailable());
	});
}

TEST_CASE("a player who has cheated with the clock gets no daily reward")
{
	GameFolder folder;
	unlock(folder);
	folder.play([] {
		start_on(1, 12);
		REQUIRE(Daily::IsAvailable());
		Main::set_TimeCheatCounter(hadrix::ABVariables::TIME_CHEAT_COUNT.Value());
		run_for(0.1);
		CHECK_FALSE(Daily::IsAvailable());
		CHECK_FALSE(Daily::build_rewards());
	});
}

TEST_CASE("the daily reward's toast opens its popup, which a second quick tap does not answer unseen")
{
	GameFolder folder;
	unlock(folder);
	folder.play([] {
		start_on(1, 12);
		wait_for_popup();
		tap(popup(), "on_dismiss_click");
		run_to_habitat();
		click_toast<ToastDailyReward>();
		run_until([] { return popup(); }, 1);
		run_for(0.2);
		tap(popup(), "on_claim_click", 0.3);
		REQUIRE(popup());
		tap(popup(), "on_claim_click");
		run_until([] { return ScreenRewards::IsPending(); }, 1);
	});
}
