// One goal in a currency, with its reward.
#pragma once

#include "game/base/definition_base.h"
#include "game/enums/currency_type.h"
#include "game/rewards/reward_pool.h"

namespace game {

// Progress is the currency's balance, from the prerequisite (0 %) to the goal (100 %).
class ObjectiveDefinition : public DefinitionBase {
	RECORD(ObjectiveDefinition, DefinitionBase)
	FIELDS(m_prerequisite, m_currency_type, m_goal, m_rewards)

	ObjectiveDefinition() = default;
	ObjectiveDefinition(game::CurrencyType currency_type, double goal, Ptr<RewardPool> rewards = nullptr);

	game::CurrencyType CurrencyType() const { return m_currency_type; }
	double Prerequisite() const { return m_prerequisite; }
	double Goal() const { return m_goal; }
	const Ptr<RewardPool>& Rewards() const { return m_rewards; } // May be null.
	std::string DisplayName() const override;                    // The goal, as an amount of the currency.

private:
	double m_prerequisite = 0;
	game::CurrencyType m_currency_type = game::CurrencyType::Invalid;
	double m_goal = 0;
	Ptr<RewardPool> m_rewards;
};

} // namespace game
