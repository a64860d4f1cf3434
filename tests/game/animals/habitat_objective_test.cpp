// The habitat points that pay for the next habitat. The tests stay on the map screen, because the panel of
// the habitat screen would spend the points.
#include "game/base/timed_effect.h"
#include "game/enums/currency_source.h"
#include "game/quests/objectives/objective_definition.h"
#include "game/shop/products/candies/product_candy.h"
#include "tests/game/animals/egg_fixture.h"

#include <cmath>

using namespace egg_fixture;
using enum AnimalType;

static double points() { return balance(CurrencyType::HabitatPoint); }

static Ptr<Candy> make_candy(int32_t level)
{
	const Ptr<Candy> candy =
	    BoardManager::create_candy(CandyManager::get_definition(level), CandySource::UnitTest);
	REQUIRE(candy);
	return candy;
}

// Returns the price of the candy that the tiger ate.
static double feed_tiger()
{
	const Ptr<Animal> tiger = AnimalManager::get_animal(Tiger);
	tiger->assign_feed_goal(2);
	REQUIRE(tiger->feed(make_candy(2)));
	return ProductCandy::calculate_price_amount(CandyManager::get_definition(2), CurrencyType::Soft, 1);
}

static double egg_step()
{
	return EggManager::ActiveObjective()->Goal() - EggManager::ActiveObjective()->Prerequisite();
}

TEST_CASE(
    "a complete habitat starts the goal for the next one, which survives a restart and uses up all points")
{
	GameFolder folder;
	folder.play([] {
		start_without_eggs();
		adopt({Tiger, WolfGrey, HorseArabian});
		Player::step(2);
		feed_tiger();
		CHECK_FALSE(HabitatManager::ActiveObjective());
		CHECK(points() == 0);

		EggManager::skip_objective();
		REQUIRE(EggManager::ActiveObjective()->Prerequisite() > 0);
		adopt({Peacock});
		Player::step(2);
		REQUIRE(HabitatManager::ActiveObjective());
		CHECK(HabitatManager::ActiveObjective()->Goal() == egg_step());
		const double price = feed_tiger();
		CHECK(points() == price);
		CHECK_FALSE(HabitatManager::acquire_next_habitat());
		EggManager::skip_objective(); // The saved goal must not follow the egg track.
	});
	folder.play([] {
		run_until([] { return Main::IsGamePlayable(); });
		REQUIRE(HabitatManager::ActiveObjective());
		const double goal = HabitatManager::ActiveObjective()->Goal();
		CHECK(goal != egg_step());
		REQUIRE(points() > 0);

		HabitatManager::add_habitat_points(goal, CurrencySource::AnimalFeed);
		CHECK_FALSE(HabitatManager::is_acquirable(HabitatType::IceBlue));
		REQUIRE(HabitatManager::acquire_next_habitat());
		Player::step(2);
		CHECK(HabitatManager::FurthestAcquired() == HabitatType::DesertCactus);
		CHECK(points() == 0);
		CHECK(HabitatManager::ActiveObjectiveGoal() == 0);
		CHECK_FALSE(HabitatManager::ActiveObjective());
	});
}

TEST_CASE("selling candies earns whole habitat points, so that opening a habitat can reset them to exactly 0")
{
	GameFolder().play([] {
		start_without_eggs();
		complete_meadow();
		Player::step(2);
		double expected = 0;
		for (int sale = 0; sale < 60; ++sale) {
			const double amount = CandyManager::sell_candy(make_candy(3)).Amount();
			REQUIRE(amount != std::floor(amount));
			expected += std::floor(amount);
			Player::step(2);
		}
		CHECK(points() == expected);

		HabitatManager::add_habitat_points(HabitatManager::ActiveObjectiveGoal(), CurrencySource::AnimalFeed);
		REQUIRE(HabitatManager::acquire_next_habitat());
		CHECK(points() == 0);
	});
}

TEST_CASE("the progress towards an egg is still there once the next habitat has been earned")
{
	GameFolder().play([] {
		start_without_eggs();
		const auto progress = [] {
			return balance(CurrencyType::EggPoint) - EggManager::ActiveObjective()->Prerequisite();
		};
		EggManager::add_egg_points(egg_step() / 2, CurrencySource::AnimalFeed);
		const double earned = progress();
		complete_meadow();
		Player::step(2);
		while (!HabitatManager::is_acquirable(HabitatType::DesertCactus)) {
			CandyManager::sell_candy(make_candy(5));
			Player::step(2);
		}
		REQUIRE(HabitatManager::acquire_next_habitat());
		Player::step(2);
		CHECK(earned > 0);
		CHECK(progress() >= earned);
	});
}

TEST_CASE("an evolution that completes the furthest habitat starts the goal for the next one")
{
	GameFolder().play([] {
		start_without_eggs();
		HabitatManager::acquire_habitat(HabitatType::TundraDusk);
		adopt({WolfGrey, Bison, MammothWoolly, WolfDire});
		Player::step(2);
		CHECK_FALSE(HabitatManager::ActiveObjective());

		REQUIRE(AnimalManager::get_animal(WolfGrey)->evolve(AnimalManager::get_definition(WolfArctic)));
		Player::step(2);
		CHECK(HabitatManager::ActiveObjective());
	});
}

TEST_CASE("a timed effect multiplies only its own currency, until it ends")
{
	GameFolder().play([] {
		run_until([] { return Main::IsGamePlayable(); });
		const auto triple = std::make_shared<TimedEffect>("Test::Triple", 3, 1);
		for (int i = 0; i < 2; ++i) HabitatManager::add_timed_effect_coefficient(CurrencyType::Soft, triple);
		CHECK(HabitatManager::get_timed_effect_coefficient(CurrencyType::Soft) == 3);
		CHECK(HabitatManager::get_timed_effect_coefficient(CurrencyType::Treat) == 1);
		run_for(1.5);
		CHECK(HabitatManager::get_timed_effect_coefficient(CurrencyType::Soft) == 1);
	});
}
