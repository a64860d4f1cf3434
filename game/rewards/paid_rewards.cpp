#include "game/rewards/paid_rewards.h"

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
	if (is_owed(bundle)) s_bundles.push_back(bundle);
}

void PaidRewards::hold(const Ptr<RewardBase>& reward)
{
	if (is_owed(reward)) s_rewards.push_back(reward);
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
	for (const Ptr<RewardBundle>& bundle : std::exchange(s_bundles, {})) claim(bundle);
	for (const Ptr<RewardBase>& reward : std::exchange(s_rewards, {})) claim(reward);
}

} // namespace game
