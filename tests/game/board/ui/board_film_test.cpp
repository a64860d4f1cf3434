// Pictures of the board, for developers to look at. The tests are skipped unless they are asked for:
//	FILM=/tmp/film tests --no-skip -tc="pictures of the board"
#include "game/app/main.h"
#include "game/economy/wallet/currency_manager.h"
#include "game/enums/currency_source.h"
#include "game/hud/bars/hud.h"
#include "game/hud/bars/hud_bottom.h"
#include "tests/game/board/board_fixture.h"
#include "tests/support/film.h"
#include "tests/support/game_run.h"

using namespace game;

static engine::Vec2 place_of_socket(int index)
{
	return Player::place_of(HUD::Bottom()->Board()->sockets()[size_t(index)]->object());
}

static const char* film_folder()
{
	const char* const path = std::getenv("FILM");
	return path ? path : "/tmp/film";
}

static void start() { run_to_habitat(); }

TEST_CASE("pictures of the board" * doctest::skip())
{
	for (const int sockets : {4, 9, 12, 18})
		GameFolder().play([&] {
			start();
			PlayerManager::set_Level(12);
			BoardManager::add_sockets(sockets - BoardManager::NumSockets());
			for (const int level : {3, 5, 7, 4, 6, 3, 2, 2, 8, 1, 5, 4, 9, 3, 1})
				if (BoardManager::get_num_empty_sockets() > 1)
					BoardManager::create_candy(CandyManager::get_definition(level), CandySource::Tutorial);
			run_for(3);
			Film film(film_folder() + std::string("/stills"), 720, 1280);
			film.shoot(std::to_string(sockets));
			const auto [candy, other] = BoardManager::find_merge_pair();
			if (!candy) return;
			Player::press(place_of_socket(candy->SocketIndex()));
			Player::move(place_of_socket(other->SocketIndex()) + engine::Vec2{40, 60}, 12);
			film.shoot(std::to_string(sockets) + "_in_the_hand");
			Player::move(place_of_socket(other->SocketIndex()), 4);
			Player::release();
			run_for(0.14);
			film.shoot(std::to_string(sockets) + "_merging");
		});
}

TEST_CASE("pictures of a full board without moves, a sale and an upgrade offer" * doctest::skip())
{
	GameFolder().play([&] {
		start();
		PlayerManager::set_Level(12);
		run_for(6);
		BoardGame::fill({1, 2, 3, 4});
		BoardManager::create_candy(CandyManager::get_definition(5), 12, CandySource::Reward);
		run_for(1);
		Film film(film_folder() + std::string("/stills"), 720, 1280);
		Player::press(place_of_socket(0));
		Player::move(place_of_socket(0) + engine::Vec2{0, -120}, 30);
		film.shoot("stuck");
		Player::release();
		run_for(0.3);
		film.shoot("sold");
		BoardManager::create_candy_box(CandyBoxType::VideoUpgrade, CandySource::Random);
		run_for(5);
		film.shoot("offer");
	});
}

// Ten seconds: boxes come and open, candies are bought, merged, swapped and sold.
TEST_CASE("a film of the board" * doctest::skip())
{
	GameFolder().play([&] {
		Film film(film_folder() + std::string("/film"));
		film.keep_shooting();
		start();
		BoardGame::fill({2, 2, 3});
		run_for(1);
		Player::drag(place_of_socket(0), place_of_socket(1), 15);
		run_for(1.2);
		Player::drag(place_of_socket(1), place_of_socket(2), 15);
		run_for(0.8);
		Player::click(*HUD::Bottom()->TransformWidgetQuickBuy());
		run_for(1);
		BoardManager::create_candy_box(CandySource::Random);
		run_for(0.8);
		Player::click(place_of_socket(0));
		run_for(1);
		BoardManager::create_currency_box({CurrencyType::Soft, 50, CurrencySource::Debug});
		run_for(1);
		for (int index = 0; index < 4; ++index) Player::click(place_of_socket(index));
		run_for(1.5);
	});
}
