// Helpers that prepare balances, animals and habitats for tests of the gacha.
#pragma once

#include "game/animals/animal_manager.h"
#include "game/animals/habitats/habitat_manager.h"
#include "game/enums/animal_source.h"
#include "game/enums/currency_source.h"
#include "game/events/gacha/animal_gacha_entry.h"
#include "game/events/gacha/animal_gacha_manager.h"
#include "game/util/enum_list.h"
#include "tests/game/shop/shop_fixture.h"

namespace gacha_fixture {

using namespace game;
using Gacha = AnimalGachaManager;

inline double balance(CurrencyType type) { return CurrencyManager::get_amount(type); }
inline void give(CurrencyType type, double amount)
{
	CurrencyManager::set_amount(type, amount, CurrencySource::Debug);
}

// Adopts the species that the first spins always give, so that spins draw by weight.
inline void adopt_initial_animals()
{
	using enum AnimalType;
	AnimalManager::create_animals({Tiger, WolfGrey, HorseArabian}, AnimalSource::UnitTest);
}

inline void open_all_habitats()
{
	for (const HabitatType habitat : EnumList::all<HabitatType>())
		if (!HabitatManager::get_animal_types(habitat).empty()) HabitatManager::acquire_habitat(habitat);
}

} // namespace gacha_fixture
