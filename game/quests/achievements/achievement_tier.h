// One tier of a player's achievement.
#pragma once

#include "game/quests/achievements/achievement_tier_definition.h"
#include "game/save/save_object_base.h"
#include "game/util/ptr.h"

#include <utility>

namespace game {

// Answers from its definition and saves nothing itself. Without a definition it counts as reached.
class AchievementTier : public SaveObjectBase {
public:
	explicit AchievementTier(Ptr<AchievementTierDefinition> definition) : m_definition(std::move(definition))
	{}
	// Achievement::create() passes the lineage of the whole achievement. Progress() does not use
	// it: the definition of the tier has a lineage of its own.
	void setup(game::LineageType lineage) { m_lineage_type = lineage; }
	std::string_view SaveKeyBase() const override { return ""; }

	game::LineageType LineageType() const { return m_lineage_type; }
	// The first call may build the text in the definition. That works from a const method because
	// a const pointer does not make its target const.
	std::string Description() const { return m_definition ? m_definition->Description() : std::string(); }
	double GoalValue() const { return m_definition ? m_definition->GoalValue() : 0; }
	double Progress() const { return m_definition ? m_definition->Progress() : 0; }
	// A tier without a definition must not block those after it: tiers are reached strictly in
	// order, so check_tier_progress() would stop here for good.
	bool IsGoalReached() const { return !m_definition || m_definition->IsGoalReached(); }
	int32_t SortOrder() const { return m_definition ? m_definition->SortOrder() : 0; }
	game::StatisticType StatisticType() const
	{
		return m_definition ? m_definition->StatisticType() : game::StatisticType::Invalid;
	}

private:
	Ptr<AchievementTierDefinition> m_definition;
	game::LineageType m_lineage_type = game::LineageType::Invalid;
};

} // namespace game
