// Saves pictures of the habitats for people to look at, only on request:
//	FILM=/tmp/film tests --no-skip -tc="pictures of every habitat"
#include "framework/services/variables/ab_variable.h"
#include "framework/services/variables/ab_variables.h"
#include "game/animals/habitats/lineage_manager.h"
#include "game/economy/player/player_manager.h"
#include "game/economy/wallet/currency_manager.h"
#include "game/enums/currency_source.h"
#include "game/habitat_ui/collection/screen_animal_acquired.h"
#include "game/habitat_ui/collection/screen_animal_inventory.h"
#include "game/hud/screens/screen_map.h"
#include "tests/game/habitat_ui/habitat_fixture.h"
#include "tests/support/film.h"

using namespace habitat_test;

static std::string film_folder(const std::string& name)
{
	const char* const path = std::getenv("FILM");
	return (path ? path : "/tmp/film") + ("/" + name);
}

TEST_CASE("pictures of every habitat" * doctest::skip())
{
	GameFolder().play([] {
		start_in_meadow();
		Film film(film_folder("habitats"), 720, 1280);
		int number = 10;
		for (const HabitatType habitat_type : LineageManager::ActiveHabitatTypes()) {
			stock(habitat_type, HabitatManager::NUM_SOCKETS_MAX, number - 8);
			visit(habitat_type);
			if (number == 10) film.shoot("complete");
			if (auto* const celebration = shown<WidgetHabitatComplete>()) celebration->on_dismiss_click();
			run_for(8);
			film.shoot(std::to_string(number++) + "_" + EnumHelper::get_string(habitat_type));
		}
	});
}

TEST_CASE("pictures of a feeding, a move and a tap" * doctest::skip())
{
	GameFolder().play([] {
		stock(HabitatType::SavannahTree, 4, /*feed_goal=*/3);
		PlayerManager::set_Level(12);
		HabitatManager::get_animal(HabitatType::SavannahTree, 2)->assign_feed_goal(6);
		visit(HabitatType::SavannahTree);
		const Ptr<Candy> candy = put_candy(4);
		run_for(6);
		Film feeding(film_folder("feeding"), 720, 1280);
		feeding.keep_shooting();
		hold_over_socket(candy, 1);
		Player::release();
		feeding.run_for(4.5);

		Film moving(film_folder("moving"), 720, 1280);
		moving.keep_shooting();
		hold_animal_over(0, Player::place_of(socket(3).object()));
		run_for(0.2);
		Player::release();
		run_for(0.6);
		Player::click(model(1).object());
		moving.run_for(1);
	});
}

// Shows how far the requests of the front animals cover the animals behind them, while texts of earnings and
// combos rise.
TEST_CASE("pictures of a crowded habitat" * doctest::skip())
{
	GameFolder().play([] {
		PlayerManager::set_Level(12);
		for (const HabitatType habitat_type : {HabitatType::DesertCactus, HabitatType::TundraLegends}) {
			stock(habitat_type, HabitatManager::NUM_SOCKETS_MAX, /*feed_goal=*/9);
			visit(habitat_type);
			if (auto* const celebration = shown<WidgetHabitatComplete>()) celebration->on_dismiss_click();
			remove_eggs();
			while (BoardManager::get_candy().size() < 8) put_candy(2);
			if (!BoardManager::get_candy(10)) put_candy(10);
			Film film(film_folder("crowded_" + EnumHelper::get_string(habitat_type)), 720, 1280);
			for (int i = 0; i < 5; ++i) {
				run_for(5);
				film.shoot();
			}
			for (int i = 0; i < 3; ++i) {
				std::vector<Ptr<Candy>> pair;
				for (const Ptr<Candy>& candy : BoardManager::get_candy())
					if (candy->Level() == 2 && pair.size() < 2) pair.push_back(candy);
				if (pair.size() < 2) break;
				Player::drag(Player::place_of(HUD::Bottom()->get_widget_candy(pair[0])->object()),
				             Player::place_of(HUD::Bottom()->get_widget_candy(pair[1])->object()));
				run_for(0.9);
				film.shoot("combo_" + std::to_string(i));
			}
		}
	});
}

// The four parts of the README's picture. To join them:
//	convert /tmp/film/readme/*.png -resize 270x480 -splice 8x0 +append -chop 8x0 +repage docs/play.png
TEST_CASE("the picture of the README" * doctest::skip())
{
	constexpr int LEVEL = 14;
	GameFolder folder;
	folder.play([] {
		run_until([] { return Main::IsGamePlayable(); });
		PlayerManager::set_Level(LEVEL);
		CurrencyManager::add_amount(CurrencyType::Soft, 280'000, CurrencySource::Debug);
		BoardManager::add_sockets(11 - BoardManager::NumSockets());
		stock(HabitatType::GrasslandMeadow, 4, 6);
		stock(HabitatType::DesertCactus, 4, 6);
		stock(HabitatType::IceBlue, 3, 6);
		stock(HabitatType::ForestAutumn, 4, 9);
	});
	folder.play([] {
		hadrix::ABVariables::CANDY_VIDEO_BOX_UPGRADE_OFFER_CHANCE->var_value_changed_listener(0.f);
		Film film(film_folder("readme"), 720, 1280);
		visit(HabitatType::ForestAutumn);
		remove_eggs();
		while (const Ptr<Candy> candy = BoardManager::find_candy_min()) BoardManager::remove(candy);
		for (const int32_t level : {13, 9, 12, 8, 10, 9, 11, 7, 12}) put_candy(level);
		run_for(4);
		const auto [candy, other] = BoardManager::find_merge_pair();
		Player::drag(Player::place_of(HUD::Bottom()->get_widget_candy(candy)->object()),
		             Player::place_of(HUD::Bottom()->get_widget_candy(other)->object()), 10);
		run_for(0.45);
		film.shoot("1_habitat");

		const Ptr<Animal> peacock = HabitatManager::get_animal(HabitatType::GrasslandMeadow, 3);
		ScreenManager::show<ScreenAnimalAcquired>({peacock, UISource::DebugMenu});
		run_for(1.5);
		film.shoot("2_animal");
		ScreenManager::show<ScreenAnimalInventory>({UISource::DebugMenu});
		run_for(2);
		film.shoot("3_collection");
		ScreenManager::show<ScreenMap>({UISource::DebugMenu});
		run_for(3);
		film.shoot("4_map");
	});
}
