// The prize that a league pays for one percentile bucket.
#pragma once

#include "game/base/definition_base.h"
#include "game/enums/percentile.h"
#include "game/rewards/reward_pool.h"

namespace game {

class TournamentReward : public DefinitionBase {
	RECORD(TournamentReward, DefinitionBase)
	FIELDS(m_percentile, m_rewards)

	static inline const std::vector<Ptr<TournamentReward>> EMPTY_ARRAY;

	game::Percentile Percentile() const { return m_percentile; }
	const Ptr<RewardPool>& Pool() const { return m_rewards; } // granted whole; may be null
	RewardDefinitions Rewards() const;                        // empty without a pool
	int32_t SortOrder() const override { return int32_t(m_percentile); }
	std::string DisplayName() const override { return get_display_name(m_percentile); }

	static std::string get_display_name(game::Percentile percentile); // localized, such as "Top 10%"

private:
	game::Percentile m_percentile = game::Percentile::Invalid;
	Ptr<RewardPool> m_rewards;
};

using TournamentRewards = std::vector<Ptr<TournamentReward>>;

} // namespace game
