#include "engine/content/texts.h"
#include "engine/render/look.h"
#include "framework/services/variables/ab_variable.h"
#include "framework/services/variables/ab_variables.h"
#include "game/animals/animal_weights.h"
#include "game/animals/eggs/egg_box.h"
#include "game/animals/habitats/lineage_manager.h"
#include "game/board/candy_manager.h"
#include "game/board/queue_manager.h"
#include "game/board/queued_egg.h"
#include "game/enums/currency_source.h"
#include "game/quests/objectives/meta_objective.h"
#include "game/rewards/reward_bundle.h"
#include "game/rewards/reward_kinds.h"
#include "game/save/save_system.h"
#include "tests/game/animals/egg_fixture.h"

#include <set>

using namespace egg_fixture;
using enum AnimalType;
using EggType::Basic_01_02, EggType::Basic_01_03, EggType::Basic_01_05, EggType::Basic_02_05,
    EggType::Basic_03_05, EggType::Hybrid;

static Ptr<Egg> lay(EggType type, EggSource source = EggSource::UnitTest)
{
	return EggManager::create_egg(type, source);
}

static int s_num_hatched_events = 0;
static void count_hatched_event(const Ptr<Egg>&, const Ptr<Animal>&, bool) { ++s_num_hatched_events; }

TEST_CASE("an egg hatches only the species that its type, the level and the open habitats allow")
{
	const std::vector<AnimalType> meadow = {Tiger, WolfGrey, HorseArabian, Peacock};
	const std::vector<AnimalType> canyon = {Tortoise, Wolraffe, FoxFennec, Bastet, Sphinx};
	const struct {
		std::string name;
		int32_t level;
		std::vector<AnimalType> in_meadow;
		bool has_canyon;
		std::vector<AnimalType> in_canyon;
		EggType egg_type;
		std::set<AnimalType> candidates;
	} cases[] = {
	    {"the first initial species", 1, {}, false, {}, Basic_01_05, {Tiger}},
	    {"the next initial species in range", 1, {Tiger}, false, {}, Basic_02_05, {HorseArabian}},
	    {"an empty habitat", 1, meadow, true, {}, Basic_01_05, {Tortoise, Wolraffe}},
	    {"a forced new species", 9, {Tiger, WolfGrey, HorseArabian}, false, {}, Basic_01_05, {Peacock}},
	    {"a duplicate, when none is new", 9, meadow, false, {}, Basic_03_05, {Peacock}},
	    {"only the furthest habitat", 1, meadow, true, {Tortoise}, Basic_03_05, {Bastet, Sphinx}},
	    {"one missing elsewhere, when none is new",
	     9,
	     {Tiger, WolfGrey, HorseArabian},
	     true,
	     canyon,
	     Basic_01_05,
	     {Peacock}},
	    {"a hybrid", 1, meadow, true, {Tortoise}, Hybrid, {Wolraffe}},
	    {"no hybrid has a habitat yet", 1, meadow, false, {}, Hybrid, {}},
	    {"an empty habitat, but a rarer egg", 1, meadow, true, {}, Basic_03_05, {}},
	};
	for (const auto& c : cases) {
		CAPTURE(c.name);
		GameFolder().play([&] {
			start_without_eggs();
			PlayerManager::set_Level(c.level);
			adopt(c.in_meadow);
			if (c.has_canyon) REQUIRE(HabitatManager::acquire_habitat(HabitatType::DesertCactus));
			adopt(c.in_canyon);
			const Ptr<Egg> egg = BoardManager::create_egg(c.egg_type, EggSource::UnitTest);
			const std::vector<AnimalType> candidates = EggManager::get_candidate_animal_types(egg);
			CHECK(std::set(candidates.begin(), candidates.end()) == c.candidates);

			const int32_t num_owned = AnimalManager::NumAnimals();
			const double treats = balance(CurrencyType::Treat);
			Ptr<Animal> animal;
			bool is_duplicate = false;
			Egg::on_egg_hatched_event.add<&count_hatched_event>();
			const bool has_hatched = egg->hatch(animal, is_duplicate);
			Player::step(2);
			CHECK(has_hatched == !c.candidates.empty());
			CHECK(s_num_hatched_events == int(has_hatched));
			CHECK(egg->IsOnBoard() == !has_hatched);
			CHECK(AnimalManager::NumAnimals() == num_owned + int(has_hatched && !is_duplicate));
			CHECK((balance(CurrencyType::Treat) > treats) == is_duplicate);
			if (has_hatched) CHECK(c.candidates.contains(animal->AnimalType()));
		});
	}
}

TEST_CASE("a remote weight of 0 keeps a species from hatching")
{
	GameFolder().play([] {
		start_without_eggs();
		adopt({Tiger, WolfGrey, HorseArabian, Peacock});
		REQUIRE(HabitatManager::acquire_habitat(HabitatType::DesertCactus));
		hadrix::ABVariables::EGG_WEIGHT_ANIMAL_TYPE->var_value_changed_listener("Tortoise,0");
		EggManager::setup();
		const Ptr<Egg> egg = lay(Basic_01_05);
		// With its usual weight, the tortoise could hatch as well.
		CHECK(EggManager::get_candidate_animal_types(egg) == std::vector{Wolraffe});
	});
}

TEST_CASE("eggs bring back every species that evolved into another, and no duplicate before")
{
	GameFolder().play([] {
		start_without_eggs();
		AnimalManager::set_IsEvolutionUnlocked(true);
		for (const HabitatType habitat : LineageManager::ActiveHabitatTypes())
			HabitatManager::acquire_habitat(habitat);
		for (const Ptr<AnimalDefinition>& species : AnimalManager::get_definitions()) {
			const Ptr<Animal> animal = AnimalManager::create_animal(species, AnimalSource::UnitTest);
			while (AnimalManager::is_able_to_evolve(animal))
				REQUIRE(animal->evolve(AnimalManager::get_definition_evolve(animal)));
		}
		CHECK_FALSE(AnimalManager::is_acquired(Tiger));
		while (AnimalManager::NumAnimals() < AnimalManager::NumDefinitions()) {
			Ptr<Animal> animal;
			bool is_duplicate = false;
			REQUIRE(BoardManager::create_egg(Basic_01_05, EggSource::UnitTest)->hatch(animal, is_duplicate));
			REQUIRE_FALSE(is_duplicate);
			Player::step(2);
		}
	});
}

TEST_CASE("an egg can hatch at once, but not during an incubation, which continues after a restart")
{
	GameFolder folder;
	folder.play([] {
		start_without_eggs();
		const Ptr<Egg> egg = BoardManager::create_egg(Basic_01_02, EggSource::UnitTest);
		CHECK(egg->IsReadyToHatch());
		CHECK(egg->SecondsRemaining() == 900);
		CHECK_FALSE(egg->accelerate_hatch(AccelerationType::Reward));
		CHECK(lay(Basic_01_02, EggSource::Tutorial)->SecondsIncubateDuration() == 10'800);

		REQUIRE(egg->start_incubation());
		CHECK_FALSE(egg->start_incubation());
		CHECK_FALSE(egg->hatch());
		CHECK_FALSE(egg->accelerate_hatch(AccelerationType::Video));
		CHECK(egg->accelerate_hatch(AccelerationType::Debug, 600));
		CHECK(egg->SecondsRemaining() == doctest::Approx(300));
	});
	folder.play([] {
		run_until([] { return Main::IsGamePlayable(); });
		const Ptr<Egg> egg = EggManager::get_egg_incubating();
		REQUIRE(egg);
		CHECK(egg->SecondsRemaining() == doctest::Approx(300).epsilon(0.05));
		CHECK(egg->accelerate_hatch(AccelerationType::Reward));
		CHECK(egg->hatch());
	});
}

TEST_CASE("a save in the frame of a hatch contains the animal, and not the egg")
{
	GameFolder folder;
	folder.play_and_kill([] {
		start_without_eggs();
		run_for(2);
		const Ptr<Egg> egg = BoardManager::create_egg(EggType::Basic_01_05, EggSource::UnitTest);
		Player::step(2);
		REQUIRE(egg->hatch());
		Main::save();
		REQUIRE(SaveSystem::finish_writing());
	});
	folder.play([] {
		run_until([] { return Main::IsGamePlayable(); });
		Player::step(2);
		CHECK(AnimalManager::NumAnimals() == 1);
		CHECK(EggManager::NumEggs() == 0);
	});
}

TEST_CASE("egg videos have a level requirement, a daily limit and a limit for each egg")
{
	GameFolder().play([] {
		start_without_eggs();
		const Ptr<Egg> egg = lay(Basic_01_02);
		const auto refusal = [&] {
			std::string message;
			CHECK_FALSE(egg->is_incent_available(message));
			return message;
		};
		CHECK(refusal().find('7') != std::string::npos);
		PlayerManager::set_Level(7);
		EggManager::set_NumVideosWatched(99);
		CHECK(refusal() == engine::Texts::get("ERROR_EGG_VIDEO_LIMIT_GLOBAL"));
		EggManager::set_TimeVideoReset(Main::CurrentTime() - 1);
		refusal();
		CHECK(EggManager::NumVideosWatched() == 0);
		CHECK(EggManager::TimeVideoReset() == Main::Midnight());
		go_online();
		REQUIRE(egg->start_incubation());
		hadrix::ABVariables::EGG_VIDEO_ACCELERATION_SECONDS->var_value_changed_listener(1.f);
		for (int32_t i = 0; i < egg->Definition()->NumAccelerationVideos(); ++i)
			CHECK(egg->accelerate_hatch(AccelerationType::Video));
		CHECK(refusal() == engine::Texts::get("ERROR_EGG_VIDEO_LIMIT"));
	});
}

TEST_CASE(
    "an egg without a cell moves to the queue when that has room, and an egg box without a cell is dropped")
{
	GameFolder folder;
	folder.play([] {
		start_without_eggs();
		const auto candy = CandyManager::get_definition(1);
		const Ptr<Egg> egg = lay(Basic_02_05, EggSource::Product);
		CHECK(Egg::create(EggManager::get_definition_hybrid(), egg->Hex(), EggSource::Quest)->EggSource() ==
		      EggSource::Product);
		EggManager::create_egg_box(egg->Definition(), EggSource::Reward);
		while (BoardManager::has_empty_socket()) BoardManager::create_candy(candy, CandySource::UnitTest);

		while (!QueueManager::IsMaxed()) REQUIRE(QueueManager::enqueue(candy, CandySource::Reward));
		EggManager::refresh();
		Player::step(2);
		CHECK(egg->EggType() == Basic_02_05);
		BoardManager::remove(BoardManager::get_candy(1));
		REQUIRE(QueueManager::dequeue_candy());
	});
	folder.play([] {
		run_until([] { return Main::IsGamePlayable(); });
		Player::step(2);
		REQUIRE(QueueManager::peek_queue_egg());
		CHECK(QueueManager::peek_queue_egg()->EggType() == Basic_02_05);
		CHECK_FALSE(EggManager::get_egg_at_socket(-1));
		CHECK_FALSE(EggManager::get_egg_box_at_socket(-1));
	});
}

TEST_CASE("a random egg is never a hybrid, nor of a type that came too recently")
{
	GameFolder().play([] {
		start_without_eggs();
		BoardManager::create_egg_box(Basic_01_05, EggSource::Random);
		std::set<EggType> drawn;
		for (int i = 0; i < 2000; ++i) drawn.insert(EggManager::get_definition(EggSource::Random)->EggType());
		CHECK(drawn == std::set{Basic_01_02, Basic_01_03, Basic_02_05, Basic_03_05});
	});
}

TEST_CASE("hybrid eggs are earned after 2, 32 and 62 hatches, and are still there after a restart")
{
	GameFolder folder;
	folder.play([] {
		start_without_eggs();
		REQUIRE(lay(Basic_01_05)->hatch());
		CHECK_FALSE(EggManager::IsHybridUnlocked());
		PlayerManager::set_Level(EggManager::PlayerLevelRequirementHybrid());
		std::vector<int> earned_at;
		for (int count = 1; count <= 62; ++count) {
			EggManager::set_IsHybridReady(false);
			REQUIRE(lay(Basic_01_05)->hatch());
			if (EggManager::IsHybridReady()) earned_at.push_back(count);
		}
		CHECK(earned_at == std::vector{2, 32, 62});
	});
	folder.play([] {
		run_until([] { return Main::IsGamePlayable(); });
		CHECK(BoardManager::create_egg_box(EggSource::Hybrid));
		CHECK_FALSE(BoardManager::create_egg_box(EggSource::Hybrid));
	});
}

TEST_CASE("the egg track pays each step once, skips one for each new habitat, and repeats its last one")
{
	GameFolder().play([] {
		start_without_eggs();
		PlayerManager::set_Level(2);
		const Ptr<MetaObjective> track = EggManager::ActiveMetaObjective();
		const auto& steps = track->Objectives();
		REQUIRE(EggManager::ActiveObjective() == steps[1]); // The first habitat has used up a step.
		CHECK_FALSE(EggManager::claim_reward());
		earn_active_egg();
		CHECK(EggManager::claim_reward());
		CHECK_FALSE(EggManager::claim_reward());
		CHECK(BoardManager::get_egg(EggSource::EggPoint));
		Player::step(2);
		CHECK(EggManager::ActiveObjective() == steps[2]);
		CHECK(SaveSystem::get_int("EggTrack_IsClaimedStep01", 0) == 1);

		complete_meadow();
		Player::step(2);
		EggManager::add_egg_points(1, CurrencySource::AnimalFeed);
		const int32_t num_eggs = EggManager::NumEggs();
		HabitatManager::add_habitat_points(HabitatManager::ActiveObjectiveGoal(), CurrencySource::AnimalFeed);
		REQUIRE(HabitatManager::acquire_next_habitat());
		CHECK(balance(CurrencyType::EggPoint) == steps[2]->Goal());
		CHECK(EggManager::ActiveObjective() == steps[3]);
		CHECK(EggManager::NumEggs() == num_eggs);

		while (EggManager::ActiveObjective() != steps.back()) EggManager::skip_objective();
		for (int round = 0; round < 3; ++round) {
			for (int sale = 0; sale < 30; ++sale) EggManager::add_egg_points(4.84, CurrencySource::CandySold);
			earn_active_egg();
			CHECK(EggManager::claim_reward());
			Player::step(2);
			CHECK(balance(CurrencyType::EggPoint) == steps.back()->Prerequisite());
			CHECK_FALSE(EggManager::ActiveRewardBundle()->IsClaimed());
		}
	});
}

TEST_CASE("an egg cannot be claimed while the player collects points for a habitat")
{
	GameFolder().play([] {
		start_without_eggs();
		complete_meadow();
		Player::step(2);
		earn_active_egg();
		CHECK(EggManager::is_reward_ready(EggManager::ActiveObjective()));
		CHECK_FALSE(EggManager::claim_reward());
	});
}

TEST_CASE("the authored eggs and the egg track follow the rules that the code relies on")
{
	GameFolder().play([] {
		run_until([] { return Main::IsGamePlayable(); });
		CHECK(EggManager::get_definitions().size() == 6);
		for (const EggType type : {Basic_01_02, Basic_01_03, Basic_01_05, Basic_02_05, Basic_03_05, Hybrid}) {
			const Ptr<EggDefinition> egg = EggManager::get_definition(type, AnimalCategory::Invalid);
			REQUIRE(egg);
			CHECK(egg->AnimalCategory() ==
			      (type == Hybrid ? AnimalCategory::Hybrid : AnimalCategory::Invalid));
			CHECK_FALSE(egg->DisplayName().starts_with("DISPLAY_NAME"));
			for (const std::string& name : {egg->SpriteName(), egg->TextureNameBottom(),
			                                egg->TextureNameTop(), egg->TextureNameWhole()})
				CHECK(engine::Look::main().find_image(name));
		}

		const Ptr<MetaObjective> track = EggManager::ActiveMetaObjective();
		REQUIRE(track);
		CHECK(track->UniqueID().ends_with('_'));
		std::set<std::string> keys;
		double previous_goal = 0;
		for (const Ptr<ObjectiveDefinition>& step : track->Objectives()) {
			CAPTURE(step->UniqueID());
			CHECK(step->CurrencyType() == CurrencyType::EggPoint);
			CHECK(step->Prerequisite() == previous_goal);
			CHECK(step->Goal() > previous_goal);
			CHECK(track->get_rewards(step)->contains<RewardEgg>());
			CHECK(track->get_rewards(step)->RewardSource() == RewardSource::EggPoint);
			CHECK(keys.insert(track->get_save_key_is_reward_claimed(step)).second);
			previous_goal = step->Goal();
		}
		CHECK(previous_goal < CurrencyManager::get_amount_max(CurrencyType::EggPoint));
		CHECK(track->get_rewards(EggManager::FinalObjective())->get_reward(Basic_01_05));
	});
}
