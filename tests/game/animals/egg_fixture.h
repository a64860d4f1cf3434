// Helpers for the tests of eggs and of the objectives that earn them.
#pragma once

#include "game/animals/animal.h"
#include "game/animals/animal_manager.h"
#include "game/animals/eggs/egg.h"
#include "game/animals/eggs/egg_manager.h"
#include "game/animals/habitats/habitat_manager.h"
#include "game/app/main.h"
#include "game/board/board_manager.h"
#include "game/economy/player/player_manager.h"
#include "game/economy/wallet/currency_manager.h"
#include "game/enums/candy_source.h"
#include "tests/support/game_run.h"

#include <doctest/doctest.h>

namespace egg_fixture {

using namespace game;

// Waits for the game, and empties the board of the first egg that a new player is given.
inline void start_without_eggs()
{
	run_until([] { return Main::IsGamePlayable(); });
	run_for(1);
	while (const Ptr<Egg> egg = BoardManager::get_egg()) BoardManager::remove(egg, HabitatType::Invalid);
	Player::step(2);
}

inline void adopt(const std::vector<AnimalType>& types)
{
	AnimalManager::create_animals(types, AnimalSource::UnitTest);
}
inline void complete_meadow() { adopt(HabitatManager::get_animal_types(HabitatType::GrasslandMeadow)); }
inline double balance(CurrencyType type) { return CurrencyManager::get_amount(type); }

inline void earn_active_egg()
{
	const double missing = EggManager::ActiveObjective()->Goal() - balance(CurrencyType::EggPoint);
	EggManager::add_egg_points(missing, CurrencySource::AnimalFeed);
}

} // namespace egg_fixture
