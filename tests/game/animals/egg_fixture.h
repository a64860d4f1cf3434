// Helpers for the tests of eggs and of the objectives that earn them.
#pragma once

#include "engine/content/templates.h"
#include "engine/ui/label.h"
#include "game/animals/animal.h"
#include "game/animals/animal_manager.h"
#include "game/animals/eggs/egg.h"
#include "game/animals/eggs/egg_manager.h"
#include "game/animals/habitats/habitat_manager.h"
#include "game/app/main.h"
#include "game/board/board_manager.h"
#include "game/board/ui/widget_egg.h"
#include "game/economy/player/player_manager.h"
#include "game/economy/wallet/currency_manager.h"
#include "game/enums/candy_source.h"
#include "game/enums/currency_source.h"
#include "game/hud/bars/hud_top.h"
#include "game/ui/managers/popup_manager.h"
#include "tests/game/habitat_ui/habitat_fixture.h"
#include "tests/support/game_run.h"

#include <doctest/doctest.h>

namespace egg_fixture {

using namespace game;

// Starts the game, and removes the egg that a new player finds on the board.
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

inline void start_in_habitat()
{
	engine::Random::global().set_seed(1);
	habitat_test::visit();
	start_without_eggs();
}

// Presses the back key until the habitat screen is idle and no popup is open.
inline void return_to_habitat()
{
	for (int second = 0; !ScreenHabitat::IsScreenIdle() || PopupManager::is_any_active(); ++second) {
		REQUIRE(second < 30);
		if (!ScreenManager::is_home_active() || PopupManager::is_any_active())
			Player::tap(engine::Key::Escape);
		run_for(1);
	}
}

inline void tap_egg(const Ptr<Egg>& egg)
{
	run_until(
	    [&] {
		    const WidgetEgg* const widget = HUD::Bottom()->get_widget_egg(egg);
		    return widget && widget->State() == WidgetBoardObjectState::Resting;
	    },
	    10);
	Player::click(HUD::Bottom()->get_widget_egg(egg)->object());
	Player::step(2);
}

// Makes a widget from its template, in the middle of the top HUD.
template<class T> T& put_on_screen()
{
	engine::SceneObject& object = engine::Templates::instantiate(T::CLASS_NAME, HUD::Top()->object());
	object.set_active(true);
	return *object.get<T>();
}

} // namespace egg_fixture
