// Pictures of the board for the eye. They are made only when they are asked for:
//	FILM=/tmp/film tests --no-skip -tc="pictures of the board"
#include "game/app/main.h"
#include "game/economy/currency_manager.h"
#include "game/hud/hud.h"
#include "game/hud/hud_bottom.h"
#include "tests/game/board/board_fixture.h"
#include "tests/support/film.h"
#include "tests/support/game_run.h"

using namespace game;

static engine::Vec2 place_of_socket(int index)
{
	return Player::place_of(HUD::Bottom()->Board()->sockets()[size_t(index)]->object());
}

static void set_up(int sockets, const std::vector<int>& levels)
{
	run_until([] { return Main::IsGamePlayable(); });
	PlayerManager::set_Level(12);
	PlayerManager::on_player_level_changed_event(1, 12);
	BoardManager::add_sockets(sockets - BoardManager::NumSockets());
	BoardGame::fill(levels);
	run_for(2);
}

TEST_CASE("pictures of the board" * doctest::skip())
{
	const char* const path = std::getenv("FILM");
	const std::string film_folder = path ? path : "/tmp/film";
	GameFolder().play([&] {
		Film film(film_folder + "/start");
		film.keep_shooting();
		run_until([] { return Main::IsGamePlayable(); });
		film.run_for(2);
		BoardGame::fill({1, 1, 2});
		film.run_for(1.2);
		film.keep_shooting();
		Player::press(place_of_socket(0));
		Player::move(place_of_socket(1), 20);
		Player::release();
		film.run_for(1.5);
		BoardManager::create_candy_box(CandySource::Random);
		film.run_for(5);
	});
	GameFolder().play([&] {
		set_up(18, {3, 5, 7, 4, 6, 3, 2, 2, 8, 1, 5, 4, 9, 3, 1});
		Film film(film_folder + "/stills", 720, 1280);
		film.shoot("18");
		Player::press(place_of_socket(0));
		Player::move(place_of_socket(9), 12);
		film.shoot("in_the_hand");
		Player::move(place_of_socket(5), 8);
		Player::release();
		run_for(0.14);
		film.shoot("merging");
	});
}
