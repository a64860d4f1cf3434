// The authored quests of one category.
#pragma once

#include "game/quests/quest_definition.h"

namespace game {

// Also holds one reward pool for each tier, for the quests that have no pool of their own. The weight is not
// used: categories are served in a fixed order.
class QuestDefinitionCategory : public DefinitionBase, public IWeightedObject {
	RECORD(QuestDefinitionCategory, DefinitionBase)
	FIELDS(m_quest_category, m_weight, m_definitions, m_rewards)

	game::QuestCategory QuestCategory() const { return m_quest_category; }
	const std::vector<Ptr<QuestDefinition>>& Definitions() const { return m_definitions; }
	const std::vector<Ptr<RewardPool>>& Rewards() const { return m_rewards; }
	Ptr<QuestDefinition> get_definition(const std::string& unique_id) const; // null if there is none

	int32_t SortOrder() const override { return int32_t(m_quest_category); }
	std::string DisplayName() const override { return m_unique_id; }
	int32_t Weight() const override { return m_weight; }
	void cache_weight() override {}

private:
	game::QuestCategory m_quest_category = game::QuestCategory::Invalid;
	int32_t m_weight = 0;
	std::vector<Ptr<QuestDefinition>> m_definitions;
	std::vector<Ptr<RewardPool>> m_rewards;
};

} // namespace game
