// Runs the board with its candies, eggs, boxes and queue, without the rest of the game.
#pragma once

#include "engine/content/templates.h"
#include "engine/core/loop.h"
#include "game/animals/eggs/egg.h"
#include "game/animals/eggs/egg_box.h"
#include "game/animals/eggs/egg_manager.h"
#include "game/board/board_manager.h"
#include "game/board/board_socket.h"
#include "game/board/candy.h"
#include "game/board/candy_box.h"
#include "game/board/candy_manager.h"
#include "game/board/queue_manager.h"
#include "game/economy/player/player_manager.h"
#include "game/economy/wallet/currency_box.h"
#include "game/economy/wallet/currency_manager.h"
#include "game/enums/habitat_type.h"
#include "tests/engine/system/scratch.h"

#include <doctest/doctest.h>
#include <limits>

struct BoardGame {
	using Eggs = std::vector<std::shared_ptr<game::EggDefinition>>;

	ScratchFolder folder;
	engine::SceneObject* scene = nullptr;

	explicit BoardGame(int num_sockets = 4, int player_level = 1)
	{
		engine::set_data_folder(folder.path);
		REQUIRE(game::SaveSystem::load_game_state());
		game::PlayerManager::set_Level(player_level);
		game::BoardManager::set_NumSockets(num_sockets);
		start();
	}
	void start()
	{
		if (scene) scene->destroy();
		engine::Loop::current().step(0);
		scene = &engine::Loop::current().root().add_child("managers");
		for (const char* name : {"CurrencyManager", "CandyManager", "PlayerManager", "LineageManager"})
			engine::Templates::instantiate(name, *scene).set_active(true);
		scene->add<game::BoardManager>();
		scene->add<game::QueueManager>();
		author_eggs(scene->add<game::EggManager>());
		game::CurrencyManager::setup();
		game::CandyManager::setup();
		game::EggManager::setup();
		game::QueueManager::setup();
		game::BoardManager::setup();
		game::CandyManager::refresh();
	}
	void restart()
	{
		game::SaveSystem::set_IsDataModified(true);
		REQUIRE(game::SaveSystem::save_game_state());
		REQUIRE(game::SaveSystem::finish_writing());
		forget();
		REQUIRE(game::SaveSystem::load_game_state());
		start();
	}
	// Empties the board and the queue in memory, so that after a restart only what is loaded is there.
	static void forget()
	{
		using namespace game;
		do {
			while (BoardManager::remove(BoardManager::find<Candy>())) {}
			while (BoardManager::remove(BoardManager::find<CandyBox>())) {}
			while (BoardManager::remove(BoardManager::find<CurrencyBox>())) {}
			while (BoardManager::remove(BoardManager::find<Egg>(), HabitatType::Invalid)) {}
			while (BoardManager::remove(BoardManager::find<EggBox>())) {}
		} while (QueueManager::dequeue());
		SaveSystem::on_save_system_write_started_event(); // Destroys the removed objects at once.
	}
	static void author_eggs(game::EggManager& manager)
	{
		for (const game::EggType type : {game::EggType::Basic_01_02, game::EggType::Hybrid}) {
			auto definition = std::make_shared<game::EggDefinition>();
			engine::find_field(*definition, "egg_type").as<game::EggType>() = type;
			engine::find_field(manager, "definitions").as<Eggs>().push_back(definition);
		}
	}
	static void run_for(double seconds)
	{
		for (int frame = 0; frame < seconds * 50; ++frame) engine::Loop::current().step(0.02f);
	}

	static game::BoardSocket* socket(int index) { return game::BoardManager::get_socket(index); }
	static std::shared_ptr<game::Candy> put(int index, int level)
	{
		return game::BoardManager::create_candy(socket(index), game::CandyManager::get_definition(level),
		                                        game::CandySource::UnitTest);
	}
	static void fill(const std::vector<int>& levels)
	{
		for (int index = 0; index < int(levels.size()); ++index) put(index, levels[size_t(index)]);
	}
};
