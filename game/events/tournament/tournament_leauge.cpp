/*
 * Answers questions about one league: whether its tier is usable, where it sorts, whether it
 * outranks another and what a bucket earns.
 */
#include "game/events/tournament/tournament_leauge.h"

#include "framework/runtime/numbers/math_helper.h"

namespace game {

bool TournamentLeauge::IsValid() const
{
	return m_tier_type >= TierType::Wood && m_tier_type <= TierType::Platinum && m_sub_tier >= SubTier::_00;
}

int32_t TournamentLeauge::SortOrder() const
{
	return m_sort_order >= 1 ? m_sort_order : hadrix::MathHelper::get_exponent(m_profit_max);
}

bool TournamentLeauge::is_above(game::TierType tier_type, game::SubTier sub_tier) const
{
	// Sub-tiers count only between equal tiers, and a league is not above its own tier and
	// sub-tier.
	return m_tier_type > tier_type || (m_tier_type == tier_type && m_sub_tier > sub_tier);
}

Ptr<TournamentReward> TournamentLeauge::get_reward(Percentile percentile) const
{
	for (const Ptr<TournamentReward>& reward : m_tournament_rewards)
		if (reward && reward->Percentile() == percentile) return reward;
	return nullptr;
}

} // namespace game
