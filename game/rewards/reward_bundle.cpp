/*
 * Combines rewards under one tier and claims them together. The constructor settles the tier, adds
 * the festival share, consolidates the list and then reads the source from the result. Later
 * additions must match that source and are consolidated again. A claim passes through each reward
 * and ends with one event for the whole bundle, on which DailyRewardManager bases its count.
 */
#include "game/rewards/reward_bundle.h"

#include "framework/runtime/collections/list_extensions.h"
#include "game/events/festival/festival_manager.h"
#include "game/rewards/reward_kinds.h"
#include "game/rewards/reward_manager.h"
#include "game/rewards/reward_queries.h"
#include "game/text/string_cache.h"
#include "game/util/collection_helper.h"

namespace game {

static void add_festival_share(Rewards& rewards, TierType tier_type)
{
	if (FestivalManager::FeatureState() != FeatureState::Active) return;
	// Rewards that already include festival currency, such as those taken from another bundle, get
	// no second share.
	if (QuibHelper::contains_reward(rewards, CurrencyType::Festival)) return;
	if (const double amount = FestivalManager::get_currency_festival_per_reward_bundle(tier_type); amount > 0)
		rewards.push_back(std::make_shared<RewardCurrency>(CurrencyType::Festival, amount,
		                                                   QuibHelper::get_reward_source(rewards)));
}

RewardBundle::RewardBundle(const game::Rewards& rewards)
    : RewardBundle(QuibHelper::get_tier_type_max(rewards), rewards)
{}

RewardBundle::RewardBundle(game::TierType tier_type, game::Rewards rewards)
    : m_tier_type(tier_type == TierType::Global || tier_type == TierType::Invalid ? TierType::Wood
                                                                                  : tier_type)
{
	// Uses the member rather than the parameter, so an Invalid or Global tier earns the share of
	// Wood. The share must be added before the list is consolidated.
	add_festival_share(rewards, m_tier_type);
	m_rewards = RewardManager::consolidate(std::move(rewards));
	// Read from the member, because the parameter has been moved from.
	m_reward_source = QuibHelper::get_reward_source(m_rewards);
}

std::string RewardBundle::DisplayName() const
{
	// An empty bundle also takes the name of its tier.
	return m_rewards.size() == 1 ? m_rewards[0]->DisplayName()
	                             : StringCache::DISPLAY_NAMES_TIER_TYPE_REWARD[m_tier_type];
}

Ptr<RewardBase> RewardBundle::get_reward(int32_t index) const
{
	return hadrix::ListExtensions::value_or_default(m_rewards, index);
}

Ptr<RewardEgg> RewardBundle::get_reward(EggType egg_type) const
{
	return CollectionHelper::find(CollectionHelper::find_all<RewardEgg>(m_rewards),
	                              [=](const Ptr<RewardEgg>& egg) { return egg->EggType() == egg_type; });
}

bool RewardBundle::contains(CurrencyType currency_type) const
{
	return QuibHelper::contains_reward(m_rewards, currency_type);
}
bool RewardBundle::contains(const Ptr<RewardBase>& reward) const
{
	return CollectionHelper::contains(m_rewards, reward);
}

void RewardBundle::add(const Ptr<RewardBase>& reward)
{
	// A bundle whose source is Invalid accepts a reward of any source.
	if (!reward || (m_reward_source != RewardSource::Invalid && m_reward_source != reward->RewardSource()))
		return;
	m_rewards.insert(m_rewards.begin(), reward);
	m_rewards = RewardManager::consolidate(std::move(m_rewards));
}

void RewardBundle::add(CurrencyType currency_type, double amount, game::RewardSource source)
{
	if (amount > 0 && currency_type != CurrencyType::Invalid && source != RewardSource::Invalid)
		add(std::make_shared<RewardCurrency>(currency_type, amount, source));
}

bool RewardBundle::claim()
{
	// A single claimed reward blocks the whole bundle, so the rest must then be claimed one by
	// one.
	if (m_is_claimed || QuibHelper::is_any_claimed(m_rewards) || m_reward_source == RewardSource::Preview)
		return false;
	const Ptr<RewardBundle> self = shared_from_this();

	// Set before the rewards are granted, so that a listener that claims the bundle again gets
	// false.
	m_is_claimed = true;
	// Iterates over a copy, because a listener may add to the bundle. The results are ignored: the
	// bundle counts as claimed even if a reward could not be granted.
	for (const Ptr<RewardBase>& reward : game::Rewards(m_rewards)) reward->claim();
	on_reward_bundle_claimed_event(self);
	return true;
}

} // namespace game
