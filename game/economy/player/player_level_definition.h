// What one player level allows.
#pragma once

#include "game/base/definition_base.h"
#include "game/rewards/reward_definition_kinds.h"

#include <vector>

namespace game {

class PlayerLevelDefinition : public DefinitionBase {
	RECORD(PlayerLevelDefinition, DefinitionBase)
	FIELDS(m_level, m_candy_level_min, m_candy_level_max, m_merge_level_max, m_rewards_board_socket)

	int32_t Level() const { return m_level; }
	int32_t SortOrder() const override { return m_level; }
	int32_t CandyLevelMin() const { return m_candy_level_min; } // of the candies that come or are sold
	int32_t CandyLevelMax() const { return m_candy_level_max; }
	int32_t MergeLevelMax() const { return m_merge_level_max; } // the highest that a merge may make
	int32_t get_num_sockets() const                             // that the board gains
	{
		int32_t count = 0;
		for (const RewardDefinitionBoardSocket& reward : m_rewards_board_socket) count += reward.Amount();
		return count;
	}

private:
	int32_t m_level = 0, m_candy_level_min = 1, m_candy_level_max = 1, m_merge_level_max = 1;
	std::vector<RewardDefinitionBoardSocket> m_rewards_board_socket;
};

} // namespace game
