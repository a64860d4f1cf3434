// The authored benefits of one VIP level.
#pragma once

#include "game/base/definition_base.h"

#include <iterator>

namespace game {

class VIPLevel : public DefinitionBase {
	RECORD(VIPLevel, DefinitionBase)
	FIELDS(m_level, m_coefficient_currency_premium, m_coefficient_offline_profit, m_seconds_lucky_event,
	       m_num_reward_key)

	int32_t Level() const { return m_level; }
	int32_t SortOrder() const override { return m_level; }
	std::string DisplayName() const override { return "Level " + std::to_string(m_level); }
	int32_t RequiredPoints() const
	{
		constexpr int32_t POINTS[] = {0, 1, 350, 4250, 12500, 25000, 50000};
		return m_level >= 0 && m_level < std::ssize(POINTS) ? POINTS[m_level] : INT32_MAX;
	}

	double CoefficientCurrencyPremium() const { return m_coefficient_currency_premium; }
	double CoefficientOfflineProfit() const { return m_coefficient_offline_profit; }
	double SecondsLuckyEvent() const { return m_seconds_lucky_event; }
	int32_t NumRewardKey() const { return m_num_reward_key; }

private:
	int32_t m_level = 0;
	double m_coefficient_currency_premium = 0; // Described on the VIP screen, but never applied.
	double m_coefficient_offline_profit = 0;   // The fraction added to the offline profit.
	double m_seconds_lucky_event = 0;          // Added to timed lucky events.
	int32_t m_num_reward_key = 0;              // Added to a friend's gift of keys.
};

} // namespace game
