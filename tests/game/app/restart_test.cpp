// Whatever a player sees or is paid is the same just before the game is closed and just after it is started
// again.
#include "engine/core/random.h"
#include "engine/values/date.h"
#include "game/animals/animal.h"
#include "game/animals/animal_manager.h"
#include "game/animals/habitats/habitat_manager.h"
#include "game/animals/habitats/lineage_manager.h"
#include "game/app/main.h"
#include "game/board/board_manager.h"
#include "game/board/candy.h"
#include "game/board/candy_manager.h"
#include "game/economy/player/player_manager.h"
#include "game/economy/wallet/currency_manager.h"
#include "game/enums/currency_source.h"
#include "game/enums/ui_source.h"
#include "game/events/festival/festival_manager.h"
#include "game/hud/screens/screen_menu.h"
#include "game/quests/objectives/meta_objective.h"
#include "game/shop/ui/screen/screen_shop.h"
#include "game/ui/managers/screen_manager.h"
#include "game/ui/managers/ui_manager.h"
#include "tests/support/festival.h"
#include "tests/support/game_run.h"
#include "tests/support/restart_comparison.h"

#include <doctest/doctest.h>

using namespace game;
using engine::Date;

namespace {

void start_on(const Date& date)
{
	start_with_festivals();
	Date::set_utc_now(date);
	run_until(&Main::IsGamePlayable);
}

// Level 14, with four complete habitats and an empty fifth one.
void advance()
{
	HabitatType habitat = HabitatManager::FurthestAcquired();
	for (int32_t i = 0; i < 4; ++i) {
		AnimalManager::create_animals(HabitatManager::get_animal_types(habitat), AnimalSource::UnitTest);
		habitat = LineageManager::get_habitat_type_next(habitat);
		HabitatManager::acquire_habitat(habitat);
	}
	CurrencyManager::add_amount(CurrencyType::XP, PlayerManager::get_xp_requirement(14),
	                            CurrencySource::Debug);
	PlayerManager::update_level();
	AnimalManager::set_IsEvolutionUnlocked(true);
}

void evolve_an_animal()
{
	for (const Ptr<Animal>& animal : AnimalManager::get_animals()) {
		const Ptr<AnimalDefinition> next = AnimalManager::get_definition_evolve(animal);
		if (HabitatManager::is_acquired(HabitatManager::get_habitat_type(next)) && animal->evolve(next))
			return;
	}
	FAIL("no animal can evolve");
}

void claim_festival_rewards()
{
	CurrencyManager::add_amount(CurrencyType::Festival, 300, CurrencySource::Debug);
	for (const Ptr<MetaObjective>& track : FestivalManager::get_meta_objectives())
		for (const MetaObjective::Objective& step : track->Objectives()) track->claim_reward(step);
}

void level_up()
{
	for (int32_t i = 0; i < 4; ++i) {
		CurrencyManager::add_amount(CurrencyType::XP, PlayerManager::get_xp_needed(), CurrencySource::Debug);
		PlayerManager::update_level();
		run_for(1);
	}
}

void acquire_a_habitat()
{
	const HabitatType furthest = HabitatManager::FurthestAcquired();
	AnimalManager::create_animals(HabitatManager::get_animal_types(furthest), AnimalSource::UnitTest);
	run_for(1);
	HabitatManager::add_habitat_points(HabitatManager::ActiveObjectiveGoal(), CurrencySource::Debug);
	CHECK(HabitatManager::acquire_next_habitat());
}

void feed_an_animal()
{
	BoardManager::free_up_socket();
	const Ptr<Animal> animal = AnimalManager::get_animals().front();
	const Ptr<CandyDefinition> wanted = CandyManager::get_definition(animal->FeedGoal());
	CHECK(animal->feed(BoardManager::create_candy(wanted, CandySource::Tutorial)));
}

void leave_the_game_open()
{
	constexpr float SECONDS_A_FRAME = 120;
	CurrencyManager::add_amount(CurrencyType::Festival, 300, CurrencySource::Debug);
	for (double passed = 0; passed < 8 * 86400; passed += SECONDS_A_FRAME) {
		Date::set_utc_now(Date::utc_now().add_seconds(SECONDS_A_FRAME));
		Player::step(1, SECONDS_A_FRAME);
	}
}

void change_the_language()
{
	for (const std::string_view screen : {ScreenShop::CLASS_NAME, ScreenMenu::CLASS_NAME}) {
		ScreenManager::show(screen, {UISource::DebugMenu}); // texts that are shown already have to change
		run_for(2);
	}
	UIManager::set_Language("German");
}

// Plays the event in a started game, and compares the game then with the game after a restart.
void compare_after(void (*event)())
{
	const Date first_day = *Date::parse("2027-01-04T16:36:40Z");
	GameFolder folder;
	GameFolder restarted;
	folder.play([&] { start_on(first_day), advance(), run_for(1); });
	folder.play_and_kill([&] {
		start_on(first_day.add_seconds(60));
		run_to_habitat();
		event();
		run_for(1);
		describe_before_restart(folder.path(), restarted.path());
	});
	restarted.play_and_kill([&] { check_after_restart(restarted.path()); });
}

} // namespace

TEST_CASE("a restart changes nothing after an evolution") { compare_after(&evolve_an_animal); }
TEST_CASE("a restart changes nothing after festival rewards") { compare_after(&claim_festival_rewards); }
TEST_CASE("a restart changes nothing after new levels") { compare_after(&level_up); }
TEST_CASE("a restart changes nothing after a new habitat") { compare_after(&acquire_a_habitat); }
TEST_CASE("a restart changes nothing after a meal") { compare_after(&feed_an_animal); }
TEST_CASE("a restart changes nothing after a week with the game open")
{
	compare_after(&leave_the_game_open);
}
TEST_CASE("a restart changes nothing after a change of language") { compare_after(&change_the_language); }
