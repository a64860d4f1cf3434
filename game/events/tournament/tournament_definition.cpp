/*
 * Finds leagues by profit or by tier, and rewards by way of the league. The overloads that take a
 * league reduce it to its tier and sub-tier and look it up again here, so a league object from
 * another definition leads to this one's rewards.
 */
#include "game/events/tournament/tournament_definition.h"

namespace game {

Ptr<TournamentLeauge> TournamentDefinition::get_league(double profit_per_second) const
{
	// Where the profit ranges of two leagues overlap, the earlier one wins. Null entries are
	// skipped.
	for (const Ptr<TournamentLeauge>& league : m_tournament_leagues)
		if (league && league->contains_profit(profit_per_second)) return league;
	return nullptr;
}

Ptr<TournamentLeauge> TournamentDefinition::get_league(TierType tier_type, SubTier sub_tier) const
{
	for (const Ptr<TournamentLeauge>& league : m_tournament_leagues)
		if (league && league->TierType() == tier_type && league->SubTier() == sub_tier) return league;
	return nullptr;
}

Ptr<TournamentReward> TournamentDefinition::get_reward(const Ptr<TournamentLeauge>& league,
                                                       Percentile percentile) const
{
	return league ? get_reward(league->TierType(), league->SubTier(), percentile) : nullptr;
}

Ptr<TournamentReward> TournamentDefinition::get_reward(TierType tier_type, SubTier sub_tier,
                                                       Percentile percentile) const
{
	const Ptr<TournamentLeauge> league = get_league(tier_type, sub_tier);
	// Null can mean that no league matches or that the league itself returned no reward.
	return league ? league->get_reward(percentile) : nullptr;
}

const TournamentRewards& TournamentDefinition::get_rewards(const Ptr<TournamentLeauge>& league) const
{
	return league ? get_rewards(league->TierType(), league->SubTier()) : TournamentReward::EMPTY_ARRAY;
}

const TournamentRewards& TournamentDefinition::get_rewards(TierType tier_type, SubTier sub_tier) const
{
	const Ptr<TournamentLeauge> league = get_league(tier_type, sub_tier);
	// The list outlives the local pointer, because m_tournament_leagues holds the league too.
	// Callers should not keep the reference longer than this definition.
	return league ? league->TournamentRewards() : TournamentReward::EMPTY_ARRAY;
}

} // namespace game
