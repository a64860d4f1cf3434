/*
 * Implements the claim and merge rules that the kinds of reward share. claim() leaves the actual
 * work to the virtual grant() and announces only a success. A reward without a definition falls
 * back to empty texts, an Invalid tier and the default sort order.
 */
#include "game/rewards/reward_base.h"

#include "game/rewards/reward_definition.h"

namespace game {

RewardBase::RewardBase(Ptr<RewardDefinition> definition, double amount, game::RewardSource source)
    : m_definition(std::move(definition)), m_amount(amount), m_reward_source(source)
{}

TierType RewardBase::TierType() const { return m_definition ? m_definition->TierType() : TierType::Invalid; }
std::string RewardBase::UniqueID() const { return m_definition ? m_definition->UniqueID() : ""; }
std::string RewardBase::DisplayName() const { return m_definition ? m_definition->DisplayName() : ""; }
int32_t RewardBase::SortOrder() const
{
	return m_definition ? m_definition->SortOrder() : default_sort_order();
}

std::string RewardBase::get_sort_string(SortType type) const
{
	if (type == SortType::UniqueID) return UniqueID();
	return type == SortType::DisplayName ? DisplayName() : "";
}

bool RewardBase::is_claimable() const { return !m_is_claimed && m_reward_source != RewardSource::Preview; }

bool RewardBase::claim()
{
	if (!is_claimable()) return false;
	// Keeps the record alive while grant() and the listeners run, even if they drop the last other
	// Ptr.
	const Ptr<RewardBase> self = shared_from_this();

	m_is_claimed = true; // Set before the reward is granted, because a listener may try to claim it again.
	// A failed grant clears the flag, so the reward can be claimed later.
	m_is_claimed = grant();
	if (m_is_claimed) on_reward_claimed_event(self);
	return m_is_claimed;
}

bool RewardBase::is_compatible(const RewardBase& reward) const
{
	return &reward != this && reward.m_reward_source == m_reward_source;
}

bool RewardBase::merge(const RewardBase& reward)
{
	if (!is_compatible(reward)) return false;
	// The other reward keeps its amount, so the caller must drop it, or 5 merged with 3 would
	// grant 8 and then 3 again.
	m_amount += reward.Amount();
	return true;
}

} // namespace game
