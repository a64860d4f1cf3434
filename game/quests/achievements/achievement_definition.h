// The authored description of one achievement.
#pragma once

#include "game/enums/difficulty.h"
#include "game/quests/achievements/achievement_tier_definition.h"
#include "game/util/ptr.h"

#include <array>
#include <vector>

namespace game {

// Five tiers of rising goals. The difficulty selects what each tier pays.
class AchievementDefinition : public DefinitionBase {
	RECORD(AchievementDefinition, DefinitionBase)
	FIELDS(m_lineage_type, m_difficulty, m_display_name, m_sprite, m_tiers)

	static constexpr int32_t NUM_TIERS = 5;
	using TierRewards = std::array<double, NUM_TIERS>; // premium currency
	static constexpr TierRewards REWARDS_EASY{5, 6, 7, 8, 9};
	static constexpr TierRewards REWARDS_MEDIUM{10, 11, 12, 13, 14};
	static constexpr TierRewards REWARDS_HARD{15, 16, 17, 18, 19};
	static inline const std::vector<Ptr<AchievementDefinition>> EMPTY_ARRAY;

	game::LineageType LineageType() const { return m_lineage_type; }
	game::Difficulty Difficulty() const { return m_difficulty; }
	std::string DisplayName() const override { return m_display_name; }
	const std::string& Sprite() const { return m_sprite; }
	Ptr<AchievementTierDefinition> get_tier(int32_t index) const; // null if there is no such tier
	void localize_strings();

private:
	game::LineageType m_lineage_type = game::LineageType::Invalid;
	game::Difficulty m_difficulty = game::Difficulty::Invalid;
	std::string m_display_name; // not localized
	std::string m_sprite;
	std::vector<Ptr<AchievementTierDefinition>> m_tiers;
};

} // namespace game
