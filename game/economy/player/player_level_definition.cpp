#include "game/economy/player/player_level_definition.h"

namespace game {

const RewardDefinitions& PlayerLevelDefinition::Rewards() const
{
	if (m_rewards) return *m_rewards;
	RewardDefinitions& rewards = m_rewards.emplace();
	const auto append = [&](const auto& list) { rewards.insert(rewards.end(), list.begin(), list.end()); };
	append(m_rewards_board_socket);
	append(m_rewards_candy_level);
	append(m_rewards_currency);
	append(m_rewards_egg);
	return rewards;
}

void PlayerLevelDefinition::set_rewards(const RewardDefinitions& rewards)
{
	if (!rewards.empty()) m_rewards = rewards;
}

void PlayerLevelDefinition::add_rewards(const RewardDefinitions& rewards)
{
	RewardDefinitions combined = Rewards();
	combined.insert(combined.end(), rewards.begin(), rewards.end());
	m_rewards = std::move(combined);
}

int32_t PlayerLevelDefinition::get_num_sockets() const
{
	int32_t count = 0;
	for (const Ptr<RewardDefinitionBoardSocket>& reward : m_rewards_board_socket) count += reward->Amount();
	return count;
}

} // namespace game
