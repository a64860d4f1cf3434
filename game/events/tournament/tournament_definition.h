// The leagues in which the tournaments of one lineage are played.
#pragma once

#include "game/base/definition_base.h"
#include "game/enums/lineage_type.h"
#include "game/events/tournament/tournament_leauge.h"

namespace game {

class AnimalDefinition;

// Lookups return the first match in authored order, and null or an empty list if there is none.
class TournamentDefinition : public DefinitionBase {
	RECORD(TournamentDefinition, DefinitionBase)
	FIELDS(m_lineage_type, m_tournament_leagues)

	game::LineageType LineageType() const { return m_lineage_type; }
	const std::vector<Ptr<TournamentLeauge>>& Leagues() const { return m_tournament_leagues; }

	Ptr<TournamentLeauge> get_league(double profit_per_second) const;
	Ptr<TournamentLeauge> get_league(TierType tier_type, SubTier sub_tier) const;
	// A league argument stands for its tier and sub-tier; the rewards are always this definition's.
	Ptr<TournamentReward> get_reward(const Ptr<TournamentLeauge>& league, Percentile percentile) const;
	Ptr<TournamentReward> get_reward(TierType tier_type, SubTier sub_tier, Percentile percentile) const;
	const TournamentRewards& get_rewards(const Ptr<TournamentLeauge>& league) const;
	const TournamentRewards& get_rewards(TierType tier_type, SubTier sub_tier) const;
	// Returns null, because no species is a tournament prize.
	Ptr<AnimalDefinition> get_random_animal_definition(Percentile) const { return nullptr; }

private:
	game::LineageType m_lineage_type = game::LineageType::Invalid;
	std::vector<Ptr<TournamentLeauge>> m_tournament_leagues;
};

} // namespace game
