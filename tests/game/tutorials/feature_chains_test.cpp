#include "game/economy/statistics/statistics.h"
#include "game/enums/currency_source.h"
#include "game/events/festival/ui/screen_festival_objectives.h"
#include "game/events/lucky/lucky_event_manager.h"
#include "game/events/lucky/ui/popup_lucky_event.h"
#include "game/hud/toasts/toaster.h"
#include "game/quests/objectives/meta_objective.h"
#include "game/rewards/daily/daily_reward_manager.h"
#include "game/rewards/daily/toast_daily_reward.h"
#include "game/rewards/wheel/fortune_wheel_manager.h"
#include "game/rewards/wheel/screen_fortune_wheel.h"
#include "game/ui/managers/popup_manager.h"
#include "tests/game/tutorials/tutorial_fixture.h"
#include "tests/support/ads.h"
#include "tests/support/festival.h"

using namespace tutorial_test;

TEST_CASE("tutorial chains: the level that unlocks the wheel leads to a spin, and offers a video")
{
	GameFolder().play([] {
		reach_level(8, "TutorialFortuneWheel");
		play_step("TutorialFortuneWheel_00");
		play_step("TutorialFortuneWheel_01");
		CHECK(darkness() == 0);
		CHECK(Statistics::get_num_spent(CurrencyType::TokenFortuneWheel) == 1);
		wait_for_step("TutorialFortuneWheel_02", 15);
		play_step("TutorialFortuneWheel_02");
		watch_video();
		CHECK(CurrencyManager::has_amount(CurrencyType::TokenFortuneWheel, 1));
		CHECK(TutorialManager::is_complete_chain("TutorialFortuneWheel"));
	});
}

TEST_CASE("tutorial chains: an unclaimed daily reward does not hold back the wheel's toast")
{
	GameFolder folder;
	folder.play([] {
		start_with_only("TutorialFortuneWheel", 7);
		habitat_test::start_in_meadow(2);
	});
	folder.play([] {
		start_with_tutorials();
		run_until([] { return Main::IsGamePlayable(); });
		for (int second = 0; second < 40; ++second) {
			PopupManager::dismiss_all();
			run_for(1);
		}
		ToastBase* const daily = HUD::Toaster()->get(ToastDailyReward::CLASS_NAME);
		REQUIRE((daily->is_relevant() && daily->IsOnCooldown()));
		CurrencyManager::add_amount(CurrencyType::TokenFortuneWheel, 1, CurrencySource::Debug);
		wait_for_step("TutorialFortuneWheel_00", 20);
	});
}

TEST_CASE("tutorial chains: the level that unlocks the gacha leads to a free bronze spin")
{
	GameFolder().play([] {
		reach_level(9, "TutorialAnimalGacha");
		const double tokens = CurrencyManager::get_amount(CurrencyType::TokenGachaBronze);
		hungry_animal()->set_display_name("[ff0000]Max");
		wait_for_step("TutorialAnimalGacha_00", 30);
		CHECK(step_says("Max"));
		CHECK_FALSE(step_says("[ff0000]"));
		play_step("TutorialAnimalGacha_00");
		play_step("TutorialAnimalGacha_01");
		CHECK(darkness() == 0);
		CHECK(Statistics::get_num_gacha_spins() == 1);
		CHECK(CurrencyManager::get_amount(CurrencyType::TokenGachaBronze) == tokens);
		CHECK(TutorialManager::is_complete_chain("TutorialAnimalGacha"));
	});
}

TEST_CASE("tutorial chains: the level that unlocks festivals shows a hand on their tab, not the popup")
{
	GameFolder().play([] {
		start_with_festivals();
		reach_level(11, "TutorialFestival");
		play_step("TutorialFestival_00");
		run_for(3);
		CHECK_FALSE(ScreenManager::is_home_active());
		CHECK(UIBase::get_time_show<PopupFestivalState>() < 0);
		CHECK(TutorialManager::is_complete_chain("TutorialFestival"));
	});
}

TEST_CASE("tutorial chains: a festival's first reward is claimed through its toast")
{
	GameFolder().play([] {
		start_with_festivals();
		reach_level(11, "TutorialFestivalReward");
		run_for(3);
		PopupManager::dismiss_all();
		run_for(10);
		REQUIRE(current_step().empty());
		const Ptr<MetaObjective> track = FestivalManager::get_meta_objectives().at(0);
		CurrencyManager::add_amount(CurrencyType::Festival, track->Objectives().at(0)->Goal(),
		                            CurrencySource::Debug);
		wait_for_step("TutorialFestivalReward_00", 30);
		play_step("TutorialFestivalReward_00");
		play_step("TutorialFestivalReward_01");
		CHECK(darkness() == 0);
		run_for(2);
		CHECK(track->is_reward_claimed(track->Objectives().at(0)));
		CHECK(TutorialManager::is_complete_chain("TutorialFestivalReward"));
	});
}

TEST_CASE("tutorial chains: a timed lucky event pauses during a step, and goes on when the chain is left")
{
	GameFolder().play([] {
		start_with_only("TutorialHabitatAcquired", 5);
		habitat_test::start_in_meadow(HabitatManager::NUM_SOCKETS_MAX);
		LuckyEventManager::claim(LuckyEventManager::create_lucky_event(
		    LuckyEventManager::get_definition(LuckyEventType::AutoMerge, /*is_deluxe=*/false),
		    LuckyEventSource::UnitTest));
		HabitatManager::add_habitat_points(HabitatManager::ActiveObjectiveGoal(), CurrencySource::AnimalFeed);
		wait_for_step("TutorialHabitatAcquired_00");
		CHECK(LuckyEventManager::IsPaused());
		Player::tap(engine::Key::Escape);
		run_for(2);
		CHECK(current_step().empty());
		CHECK((LuckyEventManager::IsActive() && !LuckyEventManager::IsPaused()));
	});
}

TEST_CASE("tutorial chains: the step for the first lucky box opens the box")
{
	GameFolder().play([] {
		reach_level(3, "TutorialLuckyEvent");
		wait_for_step("TutorialLuckyEvent_00", 300);
		play_step("TutorialLuckyEvent_00");
		run_for(1);
		CHECK(PopupManager::is_active<PopupLuckyEvent>());
		CHECK(TutorialManager::is_complete_chain("TutorialLuckyEvent"));
	});
}
