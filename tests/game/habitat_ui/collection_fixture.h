// Helpers for the tests of the collection and of the products that sell animals.
#pragma once

#include "engine/ui/label.h"
#include "engine/ui/touch/button.h"
#include "game/animals/animal.h"
#include "game/animals/animal_manager.h"
#include "game/animals/habitats/habitat_manager.h"
#include "game/app/main.h"
#include "game/economy/wallet/currency_manager.h"
#include "game/enums/currency_source.h"
#include "game/enums/ui_source.h"
#include "game/habitat_ui/collection/widget_animal_info.h"
#include "game/habitat_ui/habitat/screen_habitat.h"
#include "game/ui/managers/popup_manager.h"
#include "game/ui/managers/screen_manager.h"
#include "tests/support/game_run.h"

#include <doctest/doctest.h>

namespace collection_fixture {

using namespace game;

// Waits until that screen is shown and has come to rest.
template<class T> T& wait_for_screen()
{
	run_until([] { return ScreenManager::is_idle<T>() && !ScreenManager::is_any_transitioning(); }, 15);
	run_for(0.6);
	REQUIRE(ScreenManager::get<T>());
	return *ScreenManager::get<T>();
}

template<class T> T& open(Arguments arguments = {})
{
	arguments.emplace_back(UISource::DebugMenu);
	ScreenManager::show<T>(arguments);
	return wait_for_screen<T>();
}

inline void start_in_habitat()
{
	run_until([] { return Main::IsGamePlayable(); });
	run_for(1);
	open<ScreenHabitat>();
	run_for(1);
}

// Gives the player the species and its habitat.
inline Ptr<Animal> own(AnimalType animal_type)
{
	HabitatManager::acquire_habitat(HabitatManager::get_habitat_type(animal_type));
	return AnimalManager::create_animal(animal_type, AnimalSource::UnitTest);
}

inline double treats() { return CurrencyManager::get_amount(CurrencyType::Treat); }
inline void give_treats(double amount)
{
	CurrencyManager::add_amount(CurrencyType::Treat, amount, CurrencySource::DailyReward);
}

// Touches the visible button that calls this action of the piece.
inline void tap(InterfacePiece& piece, std::string_view action)
{
	CAPTURE(action);
	engine::UIButton* visible = nullptr;
	for (engine::UIButton* const button : piece.get_buttons(action))
		if (button->object().active_in_hierarchy()) visible = button;
	REQUIRE(visible);
	Player::click(visible->object());
	run_for(0.6);
}

inline bool shows_text(const engine::SceneObject& object, const std::string& text)
{
	return std::ranges::any_of(object.all_in_children<engine::UILabel>(/*with_inactive=*/false),
	                           [&](const engine::UILabel* label) { return label->text() == text; });
}

// The species on the visible cards, in the order of the template.
inline std::vector<AnimalType> species_on(const engine::Component& piece)
{
	std::vector<AnimalType> types;
	for (const auto* const card : piece.object().all_in_children<WidgetAnimalInfo>(/*with_inactive=*/false))
		types.push_back(card->AnimalType());
	return types;
}

} // namespace collection_fixture
