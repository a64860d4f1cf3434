// A league of the tournament: a range of profit per second, with a prize for each percentile bucket.
#pragma once

#include "game/base/definition_base.h"
#include "game/enums/sub_tier.h"
#include "game/enums/tier_type.h"
#include "game/events/tournament/tournament_reward.h"

namespace game {

// A league is identified by its tier and sub-tier, which is what the save and the server store.
class TournamentLeauge : public DefinitionBase {
	RECORD(TournamentLeauge, DefinitionBase)
	FIELDS(m_tier_type, m_sub_tier, m_profit_min, m_profit_max, m_tournament_rewards)

	game::TierType TierType() const { return m_tier_type; }
	game::SubTier SubTier() const { return m_sub_tier; }
	double ProfitMin() const { return m_profit_min; } // inclusive
	double ProfitMax() const { return m_profit_max; } // exclusive
	const game::TournamentRewards& TournamentRewards() const { return m_tournament_rewards; }
	bool IsValid() const;
	int32_t SortOrder() const override; // the authored order if positive, else the exponent of ProfitMax()

	bool contains_profit(double profit) const { return m_profit_min <= profit && profit < m_profit_max; }
	bool is_above(game::TierType tier_type, game::SubTier sub_tier) const;
	Ptr<TournamentReward> get_reward(Percentile percentile) const; // null if that bucket pays nothing

private:
	game::TierType m_tier_type = game::TierType::Invalid;
	game::SubTier m_sub_tier = game::SubTier::Invalid;
	double m_profit_min = 0;
	double m_profit_max = 0;
	game::TournamentRewards m_tournament_rewards;
};

} // namespace game
