// The rules between the authored species and habitats that the code relies on without testing them.
#include "framework/services/variables/ab_variables.h"
#include "game/animals/animal_manager.h"
#include "game/animals/habitats/habitat_manager.h"
#include "game/animals/habitats/lineage_manager.h"
#include "game/app/main.h"
#include "game/rules/animal_rules.h"
#include "game/rules/definition_queries.h"
#include "game/rules/habitat_rules.h"
#include "game/text/list_texts.h"
#include "game/util/collection_helper.h"
#include "tests/support/game_run.h"

#include <doctest/doctest.h>

using namespace game;

static int32_t place_of(AnimalType type)
{
	return CollectionHelper::index_of(LineageManager::ActiveHabitatTypes(),
	                                  HabitatManager::get_habitat_type(type));
}

static void check_species(const AnimalDefinition& species)
{
	CAPTURE(species.UniqueID());
	CHECK(std::ranges::count(HabitatManager::get_animal_types(LineageType::Earth), species.AnimalType()) ==
	      1);
	CHECK(AnimalManager::get_definition(species.AnimalType()).get() ==
	      &species); // No species is defined twice.
	CHECK(species.AnimalCategory() == EnumHelper::get_animal_category(species.AnimalType()));
	CHECK(AnimalManager::get_definition(species.AnimalCategory()));
	CHECK(species.Maturation() > 0);
	CHECK(species.Profit() >= 1);
	CHECK(species.EggWeight() >= 1);
	CHECK(species.Rarity() >= Rarity::Common);
	CHECK(species.Rarity() <= Rarity::Legendary);
	CHECK(species.DisplayName() != StringCache::ERROR_NULL);
	for (const AnimalType parent : species.BaseTypes()) CHECK(EnumHelper::is_base_type(parent));

	CHECK(species.AnimalEvolutionLine() == AnimalManager::get_animal_evolution_line(species.AnimalType()));
	if (const auto next = AnimalManager::get_definition_evolve(species.AnimalType())) {
		CHECK(next->Rarity() > species.Rarity());
		CHECK(place_of(next->AnimalType()) >= place_of(species.AnimalType()));
	}
}

static void check_habitat(const HabitatDefinition& habitat)
{
	CAPTURE(habitat.UniqueID());
	const AnimalManager::Definitions species = AnimalManager::get_definitions(habitat.HabitatType());
	CHECK(species.size() == habitat.AnimalTypes().size());
	CHECK(habitat.NumSockets() == std::ssize(species));
	CHECK(habitat.NumSockets() >= HabitatManager::NUM_SOCKETS_MIN);
	CHECK(habitat.NumSockets() <= HabitatManager::NUM_SOCKETS_MAX);
	CHECK(habitat.HabitatCategory() == EnumHelper::get_habitat_category(habitat.HabitatType()));
	CHECK(QuibHelper::get_rarity_min(species) <= Rarity::Uncommon);
	// A habitat that evolution could empty would hand out its first egg again.
	CHECK(std::ranges::any_of(habitat.AnimalTypes(),
	                          [](AnimalType type) { return !AnimalManager::get_definition_evolve(type); }));
}

TEST_CASE("every species of the roster can be hatched, housed and evolved")
{
	GameFolder().play([] {
		run_until([] { return Main::IsGamePlayable(); });
		REQUIRE(AnimalManager::NumDefinitions() > 0);
		for (const auto& species : AnimalManager::get_definitions()) check_species(*species);
		for (const HabitatType type : LineageManager::ActiveHabitatTypes()) {
			REQUIRE(HabitatManager::get_definition(type));
			check_habitat(*HabitatManager::get_definition(type));
		}
		for (const auto type :
		     StringHelper::parse_enums<AnimalType>(hadrix::ABVariables::ANIMAL_INITIAL_TYPES.Value()))
			CHECK(place_of(type) == 0);
	});
}
