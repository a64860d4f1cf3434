// The authored description of one quest.
#pragma once

#include "game/base/definition_base.h"
#include "game/enums/animal_category.h"
#include "game/enums/animal_evolution_line.h"
#include "game/enums/animal_type.h"
#include "game/enums/comparison_type.h"
#include "game/enums/currency_type.h"
#include "game/enums/difficulty.h"
#include "game/enums/egg_type.h"
#include "game/enums/festival_type.h"
#include "game/enums/habitat_category.h"
#include "game/enums/habitat_type.h"
#include "game/enums/incent_type.h"
#include "game/enums/lineage_type.h"
#include "game/enums/lucky_event_type.h"
#include "game/enums/product_type.h"
#include "game/enums/quest_category.h"
#include "game/enums/quest_type.h"
#include "game/enums/rarity.h"
#include "game/rewards/reward_pool.h"

#include <string>
#include <vector>

namespace game {

// Says what a quest counts, which events qualify, how much is needed, what it pays and how it is shown. A
// filter that is left Invalid matches every event. The sort order arranges the chain of a linear category.
class QuestDefinition : public DefinitionBase, public IWeightedObject {
	RECORD(QuestDefinition, DefinitionBase)
	FIELDS(m_aux_comparison, m_aux_value, m_festival_type, m_lineage_type, m_quest_category, m_quest_type,
	       m_animal_category, m_animal_evolution_line, m_animal_type, m_currency_type, m_difficulty,
	       m_egg_type, m_habitat_category, m_habitat_type, m_incent_type, m_lucky_event_type, m_product_type,
	       m_rarity, m_reward_source, m_tier_type, m_value, m_aux, m_duration, m_localization_key,
	       m_sprite_name, m_weight, m_weight_festival, m_xp, m_reward_tier_type, m_reward_pool)

	static inline const std::vector<Ptr<QuestDefinition>> EMPTY_ARRAY;

	// ---- What is counted
	game::QuestCategory QuestCategory() const { return m_quest_category; }
	game::QuestType QuestType() const { return m_quest_type; }
	game::CurrencyType CurrencyType() const { return m_currency_type; }
	game::FestivalType FestivalType() const { return m_festival_type; }
	double Value() const { return m_value; }         // the goal before coefficients
	int32_t AuxValue() const { return m_aux_value; } // 0 disables the comparison
	ComparisonType AuxComparison() const { return m_aux_comparison; }
	const std::string& Aux() const { return m_aux; }
	double Duration() const { return m_duration; }
	bool IsFestival() const { return m_quest_category == game::QuestCategory::Festival; }
	bool IsLinear() const;

	// ---- Filters
	game::AnimalCategory AnimalCategory() const { return m_animal_category; }
	game::AnimalEvolutionLine AnimalEvolutionLine() const { return m_animal_evolution_line; }
	game::AnimalType AnimalType() const { return m_animal_type; }
	game::EggType EggType() const { return m_egg_type; }
	game::HabitatCategory HabitatCategory() const { return m_habitat_category; }
	game::HabitatType HabitatType() const { return m_habitat_type; }
	game::IncentType IncentType() const { return m_incent_type; } // Offerwall and Video match their families
	game::LineageType LineageType() const { return m_lineage_type; }
	game::LuckyEventType LuckyEventType() const { return m_lucky_event_type; }
	game::ProductType ProductType() const { return m_product_type; }
	game::Rarity Rarity() const { return m_rarity; }
	game::RewardSource RewardSource() const { return m_reward_source; }
	game::TierType TierType() const { return m_tier_type; } // Global matches every tier

	// ---- The reward
	double XP() const { return m_xp; }
	const Ptr<game::RewardPool>& RewardPool() const { return m_reward_pool; } // may be null
	game::TierType RewardTierType() const; // the pool's tier if it has one and is not empty

	// ---- How it is shown
	game::Difficulty Difficulty() const { return m_difficulty; }
	const std::string& LocalizationKey() const { return m_localization_key; }
	const std::string& SpriteName() const { return m_sprite_name; }

	// ---- Its chance in a random category; 0 while it is unavailable
	int32_t Weight() const override { return m_weight_cached; }
	void cache_weight() override;
	int32_t WeightFestival() const { return m_weight_festival; }

private:
	ComparisonType m_aux_comparison = ComparisonType::Invalid;
	int32_t m_aux_value = 0;
	game::FestivalType m_festival_type = game::FestivalType::Invalid;
	game::LineageType m_lineage_type = game::LineageType::Invalid;
	game::QuestCategory m_quest_category = game::QuestCategory::Invalid;
	game::QuestType m_quest_type = game::QuestType::Invalid;
	game::AnimalCategory m_animal_category = game::AnimalCategory::Invalid;
	game::AnimalEvolutionLine m_animal_evolution_line = game::AnimalEvolutionLine::Invalid;
	game::AnimalType m_animal_type = game::AnimalType::Invalid;
	game::CurrencyType m_currency_type = game::CurrencyType::Invalid;
	game::Difficulty m_difficulty = game::Difficulty::Invalid;
	game::EggType m_egg_type = game::EggType::Invalid;
	game::HabitatCategory m_habitat_category = game::HabitatCategory::Invalid;
	game::HabitatType m_habitat_type = game::HabitatType::Invalid;
	game::IncentType m_incent_type = game::IncentType::Invalid;
	game::LuckyEventType m_lucky_event_type = game::LuckyEventType::Invalid;
	game::ProductType m_product_type = game::ProductType::Invalid;
	game::Rarity m_rarity = game::Rarity::Invalid;
	game::RewardSource m_reward_source = game::RewardSource::Invalid;
	game::TierType m_tier_type = game::TierType::Invalid;
	double m_value = 0;
	std::string m_aux;
	double m_duration = 0;
	std::string m_localization_key;
	std::string m_sprite_name;
	int32_t m_weight = 0;
	int32_t m_weight_festival = 0; // replaces m_weight during a festival, if above 0
	double m_xp = 0;
	game::TierType m_reward_tier_type = game::TierType::Invalid;
	Ptr<game::RewardPool> m_reward_pool;
	int32_t m_weight_cached = 0;
};

} // namespace game
