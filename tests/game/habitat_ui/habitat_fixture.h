// Brings the running game into a habitat with animals, and touches them.
#pragma once

#include "engine/core/random.h"
#include "engine/ui/touch/button.h"
#include "game/animals/animal.h"
#include "game/animals/animal_manager.h"
#include "game/animals/habitats/habitat_manager.h"
#include "game/app/main.h"
#include "game/board/board_manager.h"
#include "game/board/board_socket.h"
#include "game/board/candy.h"
#include "game/board/candy_manager.h"
#include "game/board/ui/widget_candy.h"
#include "game/enums/ui_source.h"
#include "game/habitat_ui/habitat/screen_habitat.h"
#include "game/habitat_ui/habitat/widget_habitat_complete.h"
#include "game/habitat_ui/habitat/widget_habitat_socket.h"
#include "game/habitat_ui/world/world_object_animal.h"
#include "game/hud/bars/hud.h"
#include "game/hud/bars/hud_bottom.h"
#include "game/ui/managers/screen_manager.h"
#include "game/ui/managers/ui_manager.h"
#include "game/util/enum_helper.h"
#include "tests/support/game_run.h"
#include "tests/support/habitat_sockets.h"

#include <doctest/doctest.h>

namespace habitat_test {

using namespace game;

inline ScreenHabitat& screen() { return *engine::Ref(ScreenManager::get<ScreenHabitat>()); }
inline WidgetHabitatSocket& socket(int index) { return *screen().get_widget_socket(index); }
inline WorldObjectAnimal& model(int index) { return *engine::Ref(socket(index).WorldObjectAnimal()); }
template<class T> T* shown() { return screen().object().in_children<T>(/*with_inactive=*/false).get(); }

inline void wait_for_habitat()
{
	run_until(
	    [] {
		    return ScreenHabitat::IsScreenIdle() && !UIManager::IsLoading() && HUD::Bottom()->IsBoardIdle();
	    },
	    10);
}

inline void visit(HabitatType habitat_type = HabitatType::Invalid)
{
	run_until(
	    [] { return Main::IsGamePlayable() && ScreenManager::is_home_idle() && !UIManager::IsLoading(); });
	ScreenManager::show<ScreenHabitat>({habitat_type, UISource::DebugMenu});
	Player::step(2);
	wait_for_habitat();
	run_for(2.5); // Rolls for new feed goals end.
}

// Gives the player the habitat and its first species, in the order of their sockets, each with a feed goal.
inline void stock(HabitatType habitat_type, size_t num_animals, int32_t feed_goal = 2)
{
	run_until([] { return Main::IsGamePlayable(); });
	HabitatManager::acquire_habitat(habitat_type);
	const std::vector<AnimalType> types = HabitatManager::get_animal_types(habitat_type);
	for (size_t index = 0; index < std::min(num_animals, types.size()); ++index)
		if (!AnimalManager::is_acquired(types[index]))
			AnimalManager::create_animal(types[index], AnimalSource::Debug)->assign_feed_goal(feed_goal);
}

inline void remove_eggs()
{
	while (const Ptr<Egg> egg = BoardManager::get_egg()) BoardManager::remove(egg, HabitatType::Invalid);
}

inline void start_in_meadow(size_t num_animals = 3)
{
	engine::Random::global().set_seed(1);
	stock(HabitatType::GrasslandMeadow, num_animals);
	visit(HabitatType::GrasslandMeadow);
}

// Puts a candy into an empty cell of the board and waits until it lies there.
inline Ptr<Candy> put_candy(int32_t level)
{
	const Ptr<Candy> candy =
	    BoardManager::create_candy(CandyManager::get_definition(level), CandySource::Tutorial);
	REQUIRE(candy);
	run_for(0.5);
	return candy;
}

inline void hold_over_socket(const Ptr<Candy>& candy, int index)
{
	Player::press(HUD::Bottom()->get_widget_candy(candy)->object());
	Player::move(Player::place_of(socket(index).object()), 10);
	run_for(0.6);
}

inline void hold_animal_over(int index, engine::Vec2 place)
{
	Player::press(model(index).object());
	Player::move(place, 20);
}

// Waits for the end of meals and rolls, then checks that each socket shows what the save holds.
inline void check_sockets_show_the_save()
{
	const int32_t num_sockets = HabitatManager::get_num_sockets(HabitatManager::ActiveHabitatType());
	run_until(
	    [&] {
		    for (int index = 0; index < num_sockets; ++index)
			    if (socket(index).Animal() &&
			        (shown_feed_goal(index) == 0 || socket(index).Animal()->FeedGoal() < 1))
				    return false;
		    return true;
	    },
	    10);
	Player::step(2);
	CHECK(screen().HabitatType() == HabitatManager::ActiveHabitatType());
	size_t num_animals = 0;
	for (int index = 0; index < num_sockets; ++index) {
		CAPTURE(index);
		const Ptr<Animal> animal = HabitatManager::get_animal(index);
		REQUIRE(socket(index).Animal() == animal);
		if (!animal) continue;
		++num_animals;
		CHECK(model(index).Animal() == animal);
		CHECK(model(index).AnimalType() == animal->AnimalType());
		CHECK(model(index).Parent() == &socket(index).object());
		CHECK(model(index).LocalPosition().y == doctest::Approx(0).epsilon(0.01));
		CHECK(model(index).Scale() == socket(index).WorldObjectScale());
		CHECK(shown_feed_goal(index) == animal->FeedGoal());
	}
	CHECK(screen().object().all_in_children<WorldObjectAnimal>(false).size() == num_animals);
}

} // namespace habitat_test
