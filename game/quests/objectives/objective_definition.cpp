/*
 * Makes objectives in code with a prerequisite of 0, so their progress starts from an empty
 * balance, and names each by its goal.
 */
#include "game/quests/objectives/objective_definition.h"

#include "game/economy/wallet/currency_texts.h"

namespace game {

ObjectiveDefinition::ObjectiveDefinition(game::CurrencyType currency_type, double goal,
                                         Ptr<RewardPool> rewards)
    : m_currency_type(currency_type), m_goal(goal), m_rewards(std::move(rewards))
{}

std::string ObjectiveDefinition::DisplayName() const
{
	return StringHelper::build_string(m_currency_type, m_goal, /*sign=*/0);
}

} // namespace game
