// How fast simulated players progress through the shipped content, for one seed. `./bench pace` measures more
// seeds, and weeks of play.
#include "engine/core/loop.h"
#include "engine/core/random.h"
#include "game/animals/animal.h"
#include "game/animals/animal_manager.h"
#include "game/animals/eggs/egg.h"
#include "game/animals/habitats/habitat_manager.h"
#include "game/animals/habitats/lineage_manager.h"
#include "game/board/board_manager.h"
#include "game/board/candy.h"
#include "game/board/candy_manager.h"
#include "game/economy/player/player_manager.h"
#include "game/economy/wallet/currency_manager.h"
#include "game/enums/currency_source.h"
#include "game/save/save_system.h"
#include "game/shop/product_manager.h"
#include "game/shop/products/candies/product_candy.h"
#include "tests/game/tutorials/tutorial_fixture.h"
#include "tests/support/festival.h"
#include "tests/support/game_run.h"
#include "tests/support/simulated_player.h"

#include <doctest/doctest.h>

using namespace game;

static constexpr double MINUTE = 60;

TEST_CASE("pace: the first hour brings new things often enough, and the player never waits long for a move")
{
	GameFolder().play([] {
		SimulatedPlayer player(/*seed=*/1);
		player.play(60 * MINUTE);
		CHECK(player.time_of_animal(1) <= 1 * MINUTE);
		CHECK(player.first_feeding() <= 2 * MINUTE);
		CHECK(player.time_of_level(2) <= 4 * MINUTE);
		CHECK(player.time_of_level(5) <= 25 * MINUTE);
		CHECK(player.time_of_habitat(2) <= 30 * MINUTE);
		CHECK(player.longest_lull() <= 7 * MINUTE);
		CHECK(player.longest_wait() <= 40);

		// Progress must not be too fast either: the content has to last for weeks.
		CHECK(player.progress().level <= 10);
		CHECK(player.progress().habitats <= 6);
	});
}

TEST_CASE("pace: a new player who reads every card of the intro feeds the first animal within 2 minutes")
{
	static constexpr double SECONDS_TO_READ = 4;
	GameFolder().play([] {
		start_with_tutorials();
		engine::Random::global().set_seed(1);
		const auto play_steps = [](int first, int end) {
			for (int index = first; index < end; ++index) {
				tutorial_test::wait_for_step(tutorial_test::intro_step(index));
				run_for(SECONDS_TO_READ);
				tutorial_test::play_intro(index, index + 1);
			}
		};
		const double start = engine::Loop::current().time().unscaled_now;
		play_steps(0, 2);
		CHECK(AnimalManager::NumAnimals() == 1);
		CHECK(engine::Loop::current().time().unscaled_now - start <= 1 * MINUTE);
		play_steps(2, 5);
		run_for(1);
		CHECK(AnimalManager::get_animals().front()->FeedGoalPrevious() == 1);
		CHECK(engine::Loop::current().time().unscaled_now - start <= 2 * MINUTE);
	});
}

TEST_CASE("pace: no level unlocks two features at once")
{
	GameFolder().play([] {
		run_to_habitat();
		for (int32_t level = 2; level <= PlayerManager::MaxLevel(); ++level) {
			std::vector<SystemType> types = PlayerManager::get_system_types(level - 1, level);
			std::erase(types, SystemType::ShopLevelUp); // adds products, not a feature
			CHECK_MESSAGE(types.size() <= 1, level);
		}
	});
}

TEST_CASE("pace: a simulated player uses free offers of the shop, gacha and festival, and spends no gems")
{
	GameFolder().play([] {
		start_with_festivals();
		SimulatedPlayer player(/*seed=*/1);
		player.play(MINUTE);
		unlock_festivals();
		ProductManager::set_IsShopUnlocked(true);
		CurrencyManager::add_amount(CurrencyType::Treat, 1, CurrencySource::Debug);
		CurrencyManager::add_amount(CurrencyType::TokenGachaBronze, 1, CurrencySource::Debug);
		CurrencyManager::add_amount(CurrencyType::Festival, 500, CurrencySource::Debug);
		const double gems = CurrencyManager::get_amount(CurrencyType::Premium);
		player.play(3 * MINUTE);
		CHECK(player.progress().cash_bundles == 1);
		CHECK(player.progress().animals_bought >= 1);
		CHECK(player.progress().gacha_spins >= 2); // a free one, and one for the ticket
		CHECK(player.progress().festival_rewards >= 4);
		CHECK(CurrencyManager::get_amount(CurrencyType::Premium) > gems);
		CHECK(player.longest_wait() <= 40);
	});
}

// ---- States in which a player could be stuck

static void give_habitats(int32_t num_complete)
{
	HabitatType habitat = HabitatManager::FurthestAcquired();
	for (int32_t i = 0; i < num_complete; ++i) {
		AnimalManager::create_animals(HabitatManager::get_animal_types(habitat), AnimalSource::UnitTest);
		habitat = LineageManager::get_habitat_type_next(habitat);
		if (habitat != HabitatType::ComingSoon) HabitatManager::acquire_habitat(habitat);
	}
}

static void spend_all_coins() { CurrencyManager::remove_all(CurrencyType::Soft, CurrencySource::Debug); }

// Fills the board with candies of different levels, too low for the animals' feed goals.
static void jam_board()
{
	for (const Ptr<Candy>& candy : BoardManager::get_candy()) BoardManager::remove(candy);
	for (int32_t level = 1; BoardManager::has_empty_socket(); ++level)
		BoardManager::create_candy(CandyManager::get_definition(level), CandySource::Tutorial);
	for (const Ptr<Animal>& animal : AnimalManager::get_animals()) animal->assign_feed_goal(5);
}

// Opens an empty habitat and puts an egg on the board that cannot hatch there: the first animal of a habitat
// must be of its lowest rarity, which this type of egg never holds.
static void arrive_with_rare_egg()
{
	PlayerManager::set_Level(2);
	BoardManager::free_up_socket();
	give_habitats(1);
	BoardManager::create_egg(EggType::Basic_03_05, EggSource::Tutorial);
}

static void finish_game()
{
	PlayerManager::set_Level(PlayerManager::MaxLevel());
	give_habitats(17);
}

// Each purchase makes a candy dearer, while the income stops growing with the last animal.
static void buy_candies_for_years()
{
	finish_game();
	for (int32_t level = 1; level <= PlayerManager::get_candy_level_max(); ++level)
		SaveSystem::set_int(ProductCandy::get_save_key_num_purchases(level, CurrencyType::Soft), 100'000);
}

TEST_CASE("pace: a lack of coins, cells, eggs or habitats never stops the player, nor do years of purchases")
{
	const struct {
		std::string name;
		void (*arrange)();
		double Progress::* measure; // has to grow
		int32_t num_new_animals;
	} CASES[] = {
	    {"no coins", &spend_all_coins, &Progress::xp, 0},
	    {"a full board", &jam_board, &Progress::xp, 0},
	    {"an egg that cannot hatch", &arrive_with_rare_egg, &Progress::egg_points, 2},
	    {"the last level and habitat", &finish_game, &Progress::egg_points, 0},
	    {"years of purchases", &buy_candies_for_years, &Progress::xp, 0},
	};
	for (const auto& each : CASES) {
		CAPTURE(each.name);
		GameFolder().play([&] {
			SimulatedPlayer player(/*seed=*/1);
			player.play(MINUTE);
			each.arrange();
			const Progress before = player.progress();
			player.play(5 * MINUTE);
			CHECK(player.progress().*each.measure > before.*each.measure);
			CHECK(player.progress().animals >= before.animals + each.num_new_animals);
			CHECK(player.longest_wait() <= 40);
		});
	}
}

// The game reports a problem if the praise for a combo is shown while the scene is being torn down.
TEST_CASE("pace: closing the game in the middle of a merge combo reports nothing")
{
	GameFolder().play([] {
		run_to_habitat();
		PlayerManager::set_Level(BoardManager::PlayerLevelRequirementMergeCombo());
		for (int32_t i = 0; i < BoardManager::MERGE_COMBO_FREQUENCY; ++i) {
			run_for(1);
			for (const Ptr<Candy>& candy : BoardManager::get_candy()) BoardManager::remove(candy);
			const auto pair =
			    BoardManager::create_candy(CandyManager::get_definition(1), 2, CandySource::Tutorial);
			run_for(0.5);
			REQUIRE(pair.size() == 2);
			BoardManager::move_object(pair[0], BoardManager::get_socket(pair[1]));
		}
	});
}
