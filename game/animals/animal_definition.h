// The authored data of one species.
#pragma once

#include "game/base/definition_base.h"
#include "game/enums/animal_category.h"
#include "game/enums/animal_evolution_line.h"
#include "game/enums/animal_type.h"
#include "game/enums/rarity.h"
#include "game/resources/resource_id.h"
#include "game/util/weighted_object.h"

#include <vector>

namespace game {

enum class FestivalType : int32_t;

class AnimalDefinition : public DefinitionBase, public IWeightedObject {
	RECORD(AnimalDefinition, DefinitionBase)
	FIELDS(m_animal_evolution_line, m_animal_category, m_animal_type, m_animal_type_base_a,
	       m_animal_type_base_b, m_rarity, m_maturation, m_portrait_name, m_profit, m_egg_weight,
	       m_gacha_weight, m_showcase_weight_bronze, m_showcase_weight_silver, m_showcase_weight_gold,
	       m_world_object_id)

	// Applies the remote overrides: a profit above 0, and a rarity from Common to Legendary.
	void setup(double profit, game::Rarity rarity);

	game::AnimalType AnimalType() const { return m_animal_type; }
	game::AnimalCategory AnimalCategory() const { return m_animal_category; }
	game::AnimalEvolutionLine AnimalEvolutionLine() const { return m_animal_evolution_line; }
	game::Rarity Rarity() const { return m_rarity; }
	double Maturation() const { return m_maturation; } // Seconds of one cycle.
	double Profit() const { return m_profit; }         // Soft currency for one cycle.

	std::string DisplayName() const override;
	std::string DisplayNameLower() const;
	int32_t SortOrder() const override { return int32_t(m_animal_type); }
	const std::string& PortraitName() const { return m_portrait_name; }
	const ResourceID& WorldObjectID() const { return m_world_object_id; }
	game::AssetBundleType AssetBundleType() const { return m_world_object_id.AssetBundleType(); }

	// ---- Hybrids
	bool IsHybrid() const { return m_animal_category == game::AnimalCategory::Hybrid; }
	bool IsBaseType() const; // True for the species that hybrids can have as parents.
	const std::vector<game::AnimalType>& BaseTypes() const { return m_base_types; } // A hybrid's two parents.
	// Returns the other parent of this hybrid, or Invalid if the given species is not one of its parents.
	game::AnimalType get_base_type_compatible(game::AnimalType animal_type) const;

	// ---- Chances
	int32_t EggWeight() const { return m_egg_weight; }
	int32_t GachaWeight() const { return m_gacha_weight; }
	int32_t GachaShowcaseSortWeightBronze() const { return m_showcase_weight_bronze; }
	int32_t GachaShowcaseSortWeightSilver() const { return m_showcase_weight_silver; }
	int32_t GachaShowcaseSortWeightGold() const { return m_showcase_weight_gold; }
	bool IsGacha() const { return m_gacha_weight > 0; }
	bool IsInGachaPoolBronze() const;
	bool IsInGachaPoolSilver() const;
	int32_t Weight() const override { return m_weight; }
	void cache_weight() override { m_weight = (m_egg_weight + m_gacha_weight) / 2; }

	// Festivals and tournaments have no species of their own.
	bool IsFestival() const { return false; }
	bool IsTournament() const { return false; }
	game::FestivalType FestivalType() const;

private:
	game::AnimalEvolutionLine m_animal_evolution_line = game::AnimalEvolutionLine::Invalid;
	game::AnimalCategory m_animal_category = game::AnimalCategory::Invalid;
	game::AnimalType m_animal_type = game::AnimalType::Invalid;
	game::AnimalType m_animal_type_base_a = game::AnimalType::Invalid;
	game::AnimalType m_animal_type_base_b = game::AnimalType::Invalid;
	game::Rarity m_rarity = game::Rarity::Invalid;
	double m_maturation = 0;
	std::string m_portrait_name;
	double m_profit = 0;
	int32_t m_egg_weight = 0;
	int32_t m_gacha_weight = 0;
	int32_t m_showcase_weight_bronze = 0;
	int32_t m_showcase_weight_silver = 0;
	int32_t m_showcase_weight_gold = 0;
	ResourceID m_world_object_id;

	std::vector<game::AnimalType> m_base_types;
	int32_t m_weight = 0;
};

} // namespace game
