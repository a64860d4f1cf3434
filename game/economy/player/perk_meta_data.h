// The case for which a perk total is asked.
#pragma once

#include "game/enums/animal_category.h"
#include "game/enums/animal_evolution_line.h"
#include "game/enums/animal_type.h"
#include "game/enums/currency_type.h"
#include "game/enums/egg_type.h"
#include "game/enums/festival_type.h"
#include "game/enums/habitat_category.h"
#include "game/enums/habitat_type.h"
#include "game/enums/incent_type.h"
#include "game/enums/lineage_type.h"
#include "game/enums/lucky_event_type.h"
#include "game/enums/perk_type.h"
#include "game/enums/product_type.h"
#include "game/enums/rarity.h"
#include "game/enums/reward_source.h"
#include "game/enums/tier_type.h"
#include "game/util/arguments.h"

#include <vector>

namespace game {

// A qualifier that is left Invalid matches only perks that do not restrict it, or list its wildcard.
struct PerkMetaData {
	PerkMetaData() = default;
	explicit PerkMetaData(game::PerkType type, const Arguments& qualifiers = {}) { set(type, qualifiers); }
	PerkMetaData(std::vector<game::PerkType> types, const Arguments& qualifiers);

	void clear() { *this = {}; }
	// Both clear the record, then pick each qualifier from the arguments by its enumeration.
	void set(game::PerkType type, const Arguments& qualifiers);
	void set(std::vector<game::PerkType> types, const Arguments& qualifiers);

	game::PerkType PerkType = game::PerkType::Invalid;
	std::vector<game::PerkType> PerkTypes; // Asks for any of several types, in place of PerkType.
	game::AnimalCategory AnimalCategory = game::AnimalCategory::Invalid;
	game::AnimalEvolutionLine AnimalEvolutionLine = game::AnimalEvolutionLine::Invalid;
	game::AnimalType AnimalType = game::AnimalType::Invalid;
	game::CurrencyType CurrencyType = game::CurrencyType::Invalid;
	game::EggType EggType = game::EggType::Invalid;
	game::FestivalType FestivalType = game::FestivalType::Invalid;
	game::HabitatCategory HabitatCategory = game::HabitatCategory::Invalid;
	game::HabitatType HabitatType = game::HabitatType::Invalid;
	game::IncentType IncentType = game::IncentType::Invalid;
	game::LineageType LineageType = game::LineageType::Invalid;
	game::LuckyEventType LuckyEventType = game::LuckyEventType::Invalid;
	game::ProductType ProductType = game::ProductType::Invalid;
	game::Rarity Rarity = game::Rarity::Invalid;
	game::RewardSource RewardSource = game::RewardSource::Invalid;
	game::TierType TierType = game::TierType::Invalid;
};

} // namespace game
