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
#include "tests/support/touch.h"

#include <doctest/doctest.h>

namespace collection_fixture {

using namespace game;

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

// Returns the species on the visible cards, in the order of the template.
inline std::vector<AnimalType> species_on(const engine::Component& piece)
{
	std::vector<AnimalType> types;
	for (const auto* const card : piece.object().all_in_children<WidgetAnimalInfo>(/*with_inactive=*/false))
		types.push_back(card->AnimalType());
	return types;
}

} // namespace collection_fixture
