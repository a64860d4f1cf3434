// The authored goal of one tier of an achievement.
#pragma once

#include "game/base/definition_base.h"
#include "game/enums/lineage_type.h"
#include "game/enums/statistic_type.h"

#include <string>

namespace game {

// The tier is reached when a statistic of the player reaches the goal.
class AchievementTierDefinition : public DefinitionBase {
	RECORD(AchievementTierDefinition, DefinitionBase)
	FIELDS(m_statistic_type, m_goal_value, m_localization_key, m_lineage_type)

	game::StatisticType StatisticType() const { return m_statistic_type; }
	int32_t SortOrder() const override { return int32_t(m_statistic_type); }
	double GoalValue() const { return m_goal_value; }
	double Progress() const;
	bool IsGoalReached() const { return Progress() >= m_goal_value; }
	const std::string& Description();
	void localize_strings();

private:
	game::StatisticType m_statistic_type = game::StatisticType::Invalid;
	double m_goal_value = 0;
	std::string m_localization_key;                    // its text may show the goal as {0}
	LineageType m_lineage_type = LineageType::Invalid; // Invalid reads the statistic of all lineages
	std::string m_description;
};

} // namespace game
