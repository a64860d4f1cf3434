/*
 * Stores the claims of paid rewards as closures and runs them together. Each closure shares
 * ownership, so a reward stays alive until claim_all(), where it is tested again and skipped if
 * its screen has claimed it meanwhile.
 */
#include "game/rewards/paid_rewards.h"

#include "game/events/lucky/lucky_event.h"
#include "game/rewards/reward_bundle.h"
#include "game/rules/source_rules.h"

#include <utility>

namespace game {

template<class T> static bool is_owed(const Ptr<T>& reward)
{
	return reward && !reward->IsClaimed() && PaidRewards::is_paid(reward->RewardSource());
}

bool PaidRewards::is_paid(RewardSource source)
{
	return source == RewardSource::ProductReward || source == RewardSource::ProductPack ||
	       source == RewardSource::Festival || EnumHelper::is_video(source);
}

void PaidRewards::hold(const Ptr<RewardBundle>& bundle)
{
	if (is_owed(bundle)) s_claims.emplace_back([=] { claim(bundle); });
}

void PaidRewards::hold(const Ptr<RewardBase>& reward)
{
	if (is_owed(reward)) s_claims.emplace_back([=] { claim(reward); });
}

void PaidRewards::hold(const Ptr<LuckyEvent>& lucky_event)
{
	// Stored without a test, so the event must not be null.
	s_claims.emplace_back([=] { lucky_event->claim(); });
}

void PaidRewards::claim(const Ptr<RewardBundle>& bundle)
{
	if (is_owed(bundle)) bundle->claim();
}

void PaidRewards::claim(const Ptr<RewardBase>& reward)
{
	if (is_owed(reward)) reward->claim();
}

void PaidRewards::claim_all()
{
	// The list is emptied before the loop, so a claim that holds another reward does not change
	// the vector being iterated; that one waits for the next call.
	for (const auto& claim : std::exchange(s_claims, {})) claim();
}

} // namespace game
