// The authored limits and rewards of one player level.
#pragma once

#include "game/rewards/reward_definition_kinds.h"

#include <optional>

namespace game {

class PlayerLevelDefinition : public DefinitionBase {
	RECORD(PlayerLevelDefinition, DefinitionBase)
	FIELDS(m_level, m_xp_requirement, m_candy_level_min, m_candy_level_max, m_merge_level_max,
	       m_feed_boost_coefficient, m_feed_goals, m_theoretical_acquired_animal_types,
	       m_theoretical_acquired_animal_rarity, m_theoretical_profit_per_second, m_rewards_board_socket,
	       m_rewards_candy_level, m_rewards_currency, m_rewards_egg)

	int32_t Level() const { return m_level; }
	int32_t SortOrder() const override { return m_level; }
	double XPRequirement() const { return m_xp_requirement; } // The total, not the step from the last level.
	void set_XPRequirement(double xp) { m_xp_requirement = xp; }

	// The range of candy levels that spawn and are sold, and the highest level that a merge may produce.
	int32_t CandyLevelMin() const { return m_candy_level_min; }
	int32_t CandyLevelMax() const { return m_candy_level_max; }
	int32_t MergeLevelMax() const { return m_merge_level_max; }

	double FeedBoostCoefficient() const { return m_feed_boost_coefficient; }
	// Entries of "level delta,boost seconds,weight", joined with "|". The delta counts from MergeLevelMax.
	const std::string& FeedGoals() const { return m_feed_goals; }

	// What a player of this level is expected to have; the game helps those who fall behind.
	int32_t TheoreticalAcquiredAnimalTypes() const { return m_theoretical_acquired_animal_types; }
	int32_t TheoreticalAcquiredAnimalRarity() const { return m_theoretical_acquired_animal_rarity; }
	double TheoreticalProfitPerSecond() const { return m_theoretical_profit_per_second; }

	const RewardDefinitions& Rewards() const;           // The four authored lists, unless replaced.
	void set_rewards(const RewardDefinitions& rewards); // Ignores an empty list.
	void add_rewards(const RewardDefinitions& rewards);
	int32_t get_num_sockets() const; // Counts the authored socket rewards, even if they were replaced.

private:
	int32_t m_level = 0;
	double m_xp_requirement = 0;
	int32_t m_candy_level_min = 1;
	int32_t m_candy_level_max = 1;
	int32_t m_merge_level_max = 1;
	double m_feed_boost_coefficient = 0;
	std::string m_feed_goals;
	int32_t m_theoretical_acquired_animal_types = 0;
	int32_t m_theoretical_acquired_animal_rarity = 0;
	double m_theoretical_profit_per_second = 0;
	std::vector<Ptr<RewardDefinitionBoardSocket>> m_rewards_board_socket;
	std::vector<Ptr<RewardDefinitionCandyLevel>> m_rewards_candy_level;
	std::vector<Ptr<RewardDefinitionCurrency>> m_rewards_currency;
	std::vector<Ptr<RewardDefinitionEgg>> m_rewards_egg;

	mutable std::optional<RewardDefinitions> m_rewards; // Built on first use.
};

} // namespace game
