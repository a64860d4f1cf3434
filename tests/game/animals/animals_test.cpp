#include "engine/content/texts.h"
#include "engine/values/utf8.h"
#include "framework/services/variables/ab_variable.h"
#include "framework/services/variables/ab_variables.h"
#include "game/animals/animal.h"
#include "game/animals/animal_definition.h"
#include "game/animals/animal_manager.h"
#include "game/animals/habitats/habitat_manager.h"
#include "game/app/main.h"
#include "game/board/board_manager.h"
#include "game/board/candy.h"
#include "game/board/candy_manager.h"
#include "game/economy/player/player_manager.h"
#include "game/economy/wallet/currency_manager.h"
#include "game/enums/currency_source.h"
#include "game/ui/managers/ui_manager.h"
#include "tests/support/game_run.h"

#include <doctest/doctest.h>

using namespace game;
using enum AnimalType;

static void wait_until_playable()
{
	run_until([] { return Main::IsGamePlayable(); });
}

static Ptr<Animal> adopt(AnimalType type)
{
	const Ptr<Animal> animal = AnimalManager::create_animal(type, AnimalSource::UnitTest);
	REQUIRE(animal);
	return animal;
}

static Ptr<Candy> put_candy(int32_t level)
{
	return BoardManager::create_candy(CandyManager::get_definition(level), CandySource::UnitTest);
}

TEST_CASE("animals keep their save slot, name and socket over a restart, and a species cannot be owned twice")
{
	GameFolder folder;
	folder.play([] {
		wait_until_playable();
		const Ptr<Animal> tiger = adopt(Tiger);
		CHECK(tiger->DisplayName() == "Fluffy");
		CHECK(tiger->IsNew());
		CHECK_FALSE(AnimalManager::create_animal(Tiger, AnimalSource::UnitTest));
		CHECK_FALSE(AnimalManager::create_animal(Peacock, AnimalSource::Invalid));

		const Ptr<Animal> wolf = adopt(WolfGrey);
		CHECK(wolf->DisplayName() != "Fluffy");
		wolf->set_display_name("Grey");
		AnimalManager::destroy(tiger);
	});
	folder.play([] {
		wait_until_playable();
		REQUIRE(AnimalManager::NumAnimals() == 1);
		const Ptr<Animal> wolf = AnimalManager::get_animal("00000001");
		REQUIRE(wolf);
		CHECK(wolf->DisplayName() == "Grey");
		CHECK(wolf->SocketIndex() == 1);

		const Ptr<Animal> horse = adopt(HorseArabian);
		CHECK(horse->Hex() == "00000000");
		CHECK(horse->SocketIndex() == 0);
		CHECK(AnimalManager::NumHexValues() == 2);
	});
}

TEST_CASE("an animal is named in the player's language, and keeps its name when that changes")
{
	GameFolder().play([] {
		wait_until_playable();
		UIManager::set_Language("German");
		const Ptr<Animal> tiger = adopt(Tiger);
		const std::string german_names =
		    engine::Texts::get("ANIMAL_NAMES_NOUN") + " " + engine::Texts::get("ANIMAL_NAMES_PROPER") + " ";
		for (int i = 0; i < 50; ++i) {
			const std::string name = AnimalManager::get_random_display_name();
			CHECK(engine::count_characters(name) <= AnimalManager::NAME_LENGTH_LIMIT);
			CHECK(german_names.find(name.substr(name.find(' ') + 1) + " ") != std::string::npos);
		}
		UIManager::set_Language("English");
		CHECK(tiger->DisplayName() == "Flauschi");
	});
}

TEST_CASE("a name is trimmed, cut to 13 characters, and refused below 2")
{
	GameFolder().play([] {
		wait_until_playable();
		const Ptr<Animal> tiger = adopt(Tiger);
		const struct {
			const char* typed;
			const char* name;
			int32_t changes;
		} steps[] = {{"  Al ", "Al", 1},
		             {"B", "Al", 1},
		             {"Al", "Al", 1},
		             {"   ", "Al", 1},
		             {"\u00A0\u3000\u200B\u3164", "Al", 1},
		             {"ÄÖÜ4567890123456", "ÄÖÜ4567890123", 2}};
		for (const auto& step : steps) {
			tiger->set_display_name(step.typed);
			CHECK(tiger->DisplayName() == step.name);
			CHECK(tiger->NumNameChanges() == step.changes);
		}
	});
}

TEST_CASE("an animal pays for whole income cycles, carries the rest over, and is capped for time away")
{
	GameFolder().play([] {
		wait_until_playable();
		const Ptr<Animal> tiger = adopt(Tiger);
		const double start = 1000;
		const double cycle = tiger->MaturationBase();
		const double profit = tiger->ProfitBase();
		const struct {
			double cycles_passed;
			double cycles_paid;
			double next_start;
		} cases[] = {{0.5, 0, 0}, {3.5, 3, 3}, {100'000, 28'800 / cycle + 1, 100'000}, {-5, 0, -5}};
		for (const auto& c : cases) {
			CAPTURE(c.cycles_passed);
			tiger->set_TimeOfMaturation(start);
			tiger->set_dirty();
			CHECK(tiger->tick(start, /*is_first_tick=*/false) == 0);
			CHECK(tiger->tick(start + c.cycles_passed * cycle, /*is_first_tick=*/false) ==
			      c.cycles_paid * profit);
			CHECK(tiger->TimeOfMaturation() == start + c.next_start * cycle);
		}
	});
}

TEST_CASE("an animal eats only candies of its goal's level or higher, which boosts its profit for a time")
{
	GameFolder().play([] {
		wait_until_playable();
		const Ptr<Animal> tiger = adopt(Tiger);
		const Ptr<Candy> low = put_candy(1);
		const Ptr<Candy> high = put_candy(3);
		CHECK_FALSE(tiger->feed(high)); // The tiger has no feed goal yet.
		tiger->assign_feed_goal(2);
		CHECK_FALSE(tiger->feed(low));
		CHECK(low->IsOnBoard());

		REQUIRE(tiger->feed(high));
		CHECK(tiger->FeedGoal() == -1);
		CHECK(tiger->FeedGoalPrevious() == 2);
		CHECK(tiger->Profit() == tiger->ProfitBase() * PlayerManager::get_feed_boost_coefficient());
		const double seconds = tiger->SecondsRemainingFeedBoost();

		tiger->assign_feed_goal(1);
		CHECK_FALSE(tiger->feed(high)); // The candy has left the board.
		const double more = PlayerManager::get_feed_boost_seconds(low);
		REQUIRE(tiger->feed(low));
		CHECK(tiger->SecondsRemainingFeedBoost() == doctest::Approx(seconds + more));

		tiger->FeedBoost()->set_TimeEnd(Main::CurrentTime() + 0.1);
		run_for(0.3);
		tiger->tick(Main::CurrentTime(), /*is_first_tick=*/false);
		CHECK(tiger->Profit() == tiger->ProfitBase());
		CHECK(AnimalManager::NumFeedBoosts() == 0);

		// A meal long after the last boost starts a new one of full length.
		tiger->FeedBoost()->set_TimeEnd(Main::CurrentTime() - 3600);
		const Ptr<Candy> late = put_candy(1);
		tiger->assign_feed_goal(1);
		REQUIRE(tiger->feed(late));
		CHECK(tiger->SecondsRemainingFeedBoost() == doctest::Approx(more));
		CHECK(tiger->FeedBoost()->TimeStart() == Main::CurrentTime());
		CHECK(tiger->Profit() == tiger->ProfitBase() * PlayerManager::get_feed_boost_coefficient());
	});
}

TEST_CASE("a full board without a merge offers no sale while an animal could eat one of its candies")
{
	GameFolder().play([] {
		wait_until_playable();
		const Ptr<Animal> tiger = adopt(Tiger);
		const int32_t num_candies = BoardManager::get_num_empty_sockets();
		for (int32_t level = 1; level <= num_candies; ++level) put_candy(level);
		tiger->assign_feed_goal(num_candies);
		CHECK_FALSE(BoardManager::is_selling_available());
		tiger->assign_feed_goal(num_candies + 1);
		CHECK(BoardManager::is_selling_available());
	});
}

TEST_CASE("remote values replace profits above 0, and rarities up to Legendary")
{
	GameFolder().play([] {
		using hadrix::ABVariables;
		ABVariables::ANIMAL_ATTRIBUTE_PROFIT->var_value_changed_listener(
		    "Tiger,250|WolfGrey,much|WolfGrey,0");
		ABVariables::ANIMAL_ATTRIBUTE_RARITY->var_value_changed_listener("Tiger,5|WolfGrey,6");
		wait_until_playable();
		CHECK(AnimalManager::get_definition(Tiger)->Profit() == 250);
		CHECK(AnimalManager::get_rarity(Tiger) == Rarity::Legendary);
		CHECK(AnimalManager::get_definition(WolfGrey)->Profit() > 0);
		CHECK(AnimalManager::get_rarity(WolfGrey) < Rarity::Mythic);
	});
}

TEST_CASE("evolution needs treats, the next species' habitat, and that species unowned")
{
	GameFolder().play([] {
		wait_until_playable();
		const auto error_of = [](const Ptr<Animal>& animal) {
			std::string error;
			AnimalManager::is_able_to_evolve(animal, error);
			return error;
		};
		const Ptr<Animal> wolf = adopt(WolfGrey);
		CHECK(error_of(wolf) == engine::Texts::get("ERROR_FEATURE_LOCKED"));
		CurrencyManager::add_amount(CurrencyType::Treat, 1, CurrencySource::EggHatch);
		CHECK(error_of(wolf).find("Northern Lights") != std::string::npos);
		CHECK(error_of(adopt(Peacock)) == engine::Texts::get("ERROR_EVOLVE_MAXED"));

		HabitatManager::acquire_habitat(HabitatType::TundraDusk);
		const Ptr<Animal> bison = adopt(Bison);
		REQUIRE(bison->SocketIndex() == wolf->SocketIndex());
		CHECK(error_of(wolf).empty());
		CHECK_FALSE(wolf->evolve(AnimalManager::get_definition(Jaguar)));
		REQUIRE(wolf->evolve(AnimalManager::get_definition(WolfArctic)));
		CHECK(wolf->HabitatType() == HabitatType::TundraDusk);
		CHECK(HabitatManager::get_animal(HabitatType::TundraDusk, 1) == wolf);

		const Ptr<Animal> second = adopt(WolfGrey);
		CHECK_FALSE(AnimalManager::is_able_to_evolve(second));
		CHECK_FALSE(second->evolve(AnimalManager::get_definition(WolfArctic)));
	});
}

TEST_CASE("a habitat can be opened when the one before is complete, and houses animals that were won earlier")
{
	GameFolder().play([] {
		wait_until_playable();
		CHECK(HabitatManager::ActiveHabitatType() == HabitatType::GrasslandMeadow);
		const Ptr<Animal> tortoise = adopt(Tortoise);
		CHECK(tortoise->SocketIndex() == -1);
		HabitatManager::set_active_habitat(HabitatType::DesertCactus);
		CHECK(HabitatManager::ActiveHabitatType() == HabitatType::GrasslandMeadow);

		for (const AnimalType type : {Tiger, WolfGrey, HorseArabian}) adopt(type);
		CHECK(HabitatManager::is_locked(HabitatType::DesertCactus));
		adopt(Peacock);
		CHECK(HabitatManager::is_unlocked(HabitatType::DesertCactus));
		CHECK_FALSE(HabitatManager::acquire_habitat(HabitatType::ComingSoon));

		REQUIRE(HabitatManager::acquire_habitat(HabitatType::DesertCactus));
		CHECK(HabitatManager::FurthestAcquired() == HabitatType::DesertCactus);
		CHECK(tortoise->SocketIndex() == 0);
	});
}

TEST_CASE("loading a damaged save keeps every species once, each animal in a socket of its own")
{
	GameFolder folder;
	folder.play([] {
		wait_until_playable();
		for (const AnimalType type : {Tiger, WolfGrey, HorseArabian, Peacock}) adopt(type);
		SaveSystem::set_int("Animal::00000001SocketIndex", 0);
		SaveSystem::set_int("Animal::00000002SocketIndex", 5000);
		SaveSystem::set_int("Animal::00000003AnimalType", int32_t(Tiger));
		SaveSystem::set_int("HabitatManager::ActiveHabitatType", int32_t(HabitatType::IceBlue));
	});
	folder.play([] {
		wait_until_playable();
		CHECK(AnimalManager::NumAnimals() == 3);
		for (int32_t socket = 0; socket < 3; ++socket) CHECK(HabitatManager::get_animal(socket));
	});
}
