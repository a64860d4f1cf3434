#include "engine/ui/touch/button.h"
#include "game/enums/currency_source.h"
#include "game/hud/bars/hud_top.h"
#include "game/hud/screens/screen_map.h"
#include "game/quests/objectives/meta_objective.h"
#include "game/quests/objectives/widget_egg_objective.h"
#include "game/quests/objectives/widget_objective.h"
#include "game/quests/objectives/widget_scrollable_meta_objective.h"
#include "game/rewards/reward_bundle.h"
#include "game/ui/widgets/widget_button.h"
#include "tests/game/animals/egg_fixture.h"
#include "tests/support/touch.h"

using namespace egg_fixture;

TEST_CASE("the egg panel previews and adds a meal's points, says how many are missing, and gives the egg")
{
	GameFolder().play([] {
		run_until([] { return Main::IsGamePlayable(); });
		PlayerManager::set_Level(2);
		habitat_test::start_in_meadow();
		run_for(1);
		WidgetEggObjective& panel = *HUD::Top()->get_widget_egg_objective();
		CHECK(mentions(panel, "$0 / $400"));

		habitat_test::hold_over_socket(habitat_test::put_candy(2), 0);
		CHECK(mentions(panel, "[ffe27a]$25 /"));
		Player::release();
		run_for(1);
		CHECK(mentions(panel, "$25 / $400"));

		Player::click(panel.object());
		run_for(0.5);
		CHECK(mentions(panel, "$375 more"));
		Player::click(engine::Vec2{300, 300});
		CHECK_FALSE(mentions(panel, "$375 more"));

		// The counter continues from the number that it showed, and does not start again from 0.
		CurrencyManager::add_amount(CurrencyType::EggPoint, 100, CurrencySource::AnimalFeed);
		for (int frame = 0; frame < 10; ++frame) {
			Player::step();
			for (int fallen = 0; fallen < 25; ++fallen)
				CHECK_FALSE(mentions(panel, "$" + std::to_string(fallen) + " /"));
		}
		panel.refresh(); // while its egg is jumping
		run_for(1);
		CHECK(panel.FlyoffDestination()->scale() == engine::Vec3{1, 1, 1});
		CHECK(mentions(panel, "$125 / $400"));

		earn_active_egg();
		run_for(4);
		CHECK(EggManager::NumEggs() == 1);
		CHECK(BoardManager::get_egg(EggSource::EggPoint));
		CHECK(mentions(panel, "$0 / $900"));
	});
}

TEST_CASE("a habitat goal that was reached before a restart leaves the map usable and is paid once")
{
	GameFolder folder;
	folder.play([] {
		start_without_eggs();
		complete_meadow();
		Player::step(2);
		HabitatManager::add_habitat_points(HabitatManager::ActiveObjectiveGoal(), CurrencySource::AnimalFeed);
	});
	folder.play([] {
		run_until([] { return Main::IsGamePlayable(); });
		run_for(4);
		REQUIRE(ScreenManager::is_idle<ScreenMap>());
		CHECK(HUD::Top()->TransformWidgetObjective());
		CHECK_FALSE(UIManager::IsInputLocked());
		CHECK_FALSE(HabitatManager::is_acquired(HabitatType::DesertCactus));

		habitat_test::visit();
		run_for(6);
		CHECK(HabitatManager::FurthestAcquired() == HabitatType::DesertCactus);
		CHECK(EggManager::ActiveObjective() == EggManager::ActiveMetaObjective()->Objectives()[2]);
		CHECK_FALSE(UIManager::IsInputLocked());
	});
}

TEST_CASE("a new habitat whose species are all owned already does not block the way to the next one")
{
	GameFolder().play([] {
		run_until([] { return Main::IsGamePlayable(); });
		PlayerManager::set_Level(3);
		start_in_habitat();
		adopt(HabitatManager::get_animal_types(HabitatType::DesertCactus));
		complete_meadow();
		for (const HabitatType next : {HabitatType::DesertCactus, HabitatType::IceBlue}) {
			run_for(5);
			return_to_habitat();
			REQUIRE(HabitatManager::ActiveObjective());
			HabitatManager::add_habitat_points(HabitatManager::ActiveObjectiveGoal(),
			                                   CurrencySource::AnimalFeed);
			run_for(8);
			CHECK(HabitatManager::FurthestAcquired() == next);
		}
	});
}

// A track of points with the steps 0 to 10 and 10 to 30, which pay 1 and 2 treats; all of it pays 10.
static Ptr<MetaObjective> make_track()
{
	const auto treats = [](double amount) {
		const RewardDefinitions rewards{
		    std::make_shared<RewardDefinitionCurrency>(CurrencyType::Treat, amount)};
		return std::make_shared<RewardPool>(rewards, 1, RewardSource::Festival);
	};
	const auto track = std::make_shared<MetaObjectiveDefinition>();
	engine::find_field(*track, "unique_id").as<std::string>() = "TestTrack_";
	engine::find_field(*track, "currency_type").as<CurrencyType>() = CurrencyType::HabitatPoint;
	engine::find_field(*track, "rewards").as<Ptr<RewardPool>>() = treats(10);
	for (const int number : {1, 2}) {
		const auto step = std::make_shared<ObjectiveDefinition>(CurrencyType::HabitatPoint,
		                                                        number == 1 ? 10 : 30, treats(number));
		engine::find_field(*step, "unique_id").as<std::string>() = std::to_string(number);
		engine::find_field(*step, "prerequisite").as<double>() = number == 1 ? 0 : 10;
		engine::find_field(*track, "objectives").as<std::vector<Ptr<ObjectiveDefinition>>>().push_back(step);
	}
	return std::make_shared<MetaObjective>(track);
}

TEST_CASE("a reward track measures the progress of each step from the end of the one before")
{
	GameFolder().play([] {
		run_until([] { return Main::IsGamePlayable(); });
		const Ptr<MetaObjective> track = make_track();
		const auto& steps = track->Objectives();
		CHECK(track->get_progress_percent(steps[1]) == 0);
		CurrencyManager::add_amount(CurrencyType::HabitatPoint, 15, CurrencySource::UnitTest);
		CHECK(track->get_progress(steps[0]) == 10);
		CHECK(track->get_progress_percent(steps[1]) == 0.25f);
		CHECK(track->get_progress_percent_preview(steps[1], 100) == 1);
		CHECK(track->get_progress_preview(steps[1], 100) == 115);
		CHECK(track->get_progress_percent() == 0.5f);
		CHECK(track->get_num_rewards_ready() == 1);
		CHECK(track->get_progress(EggManager::ActiveObjective()) == -1);

		track->skip(steps[1]);
		CHECK(balance(CurrencyType::HabitatPoint) == 30);
		CHECK_FALSE(track->claim_reward(steps[1]));
		CHECK(track->IsRewardReady());
	});
}

TEST_CASE("the egg track moves on after a reward that holds no egg")
{
	GameFolder().play([] {
		start_without_eggs();
		const Ptr<MetaObjective> track = make_track();
		EggManager::set_ActiveMetaObjective(track);
		EggManager::set_ActiveObjective(track->Objectives()[0]);
		CurrencyManager::add_amount(CurrencyType::HabitatPoint, 10, CurrencySource::UnitTest);
		REQUIRE(EggManager::claim_reward());
		Player::step(2);
		CHECK(EggManager::ActiveObjective() == track->Objectives()[1]);
	});
}

TEST_CASE("the row of a reward track offers each reward once, when it is earned, and the final one last")
{
	GameFolder().play([] {
		start_in_habitat();
		const Ptr<MetaObjective> track = make_track();
		auto& row = put_on_screen<WidgetScrollableMetaObjective>();
		// Taps the first claim button that is shown, and returns the treats that it paid.
		const auto claim = [&] {
			row.populate(track);
			run_for(0.5);
			const double treats = balance(CurrencyType::Treat);
			if (const auto button = row.object().in_children<WidgetButton>(/*with_inactive=*/false))
				Player::click(button->object());
			run_for(2);
			return_to_habitat();
			return balance(CurrencyType::Treat) - treats;
		};
		CHECK(claim() == 0);
		CHECK(row.object().all_in_children<WidgetObjective>(/*with_inactive=*/false).size() == 2);
		CurrencyManager::add_amount(CurrencyType::HabitatPoint, 30, CurrencySource::UnitTest);
		for (const double treats : {1, 2, 10, 0}) CHECK(claim() == treats);
	});
}
