// The factories of records and bundles.
#include "game/rewards/reward_manager.h"

#include "game/ads/incentivize_manager.h"
#include "game/app/main.h"
#include "game/economy/player/player_manager.h"
#include "game/economy/statistics/statistics.h"
#include "game/rewards/reward_bundle.h"
#include "game/rewards/reward_kinds.h"
#include "game/rewards/reward_pool.h"
#include "game/rewards/reward_queries.h"
#include "game/save/saved.h"
#include "game/shop/product_manager.h"
#include "game/util/collection_helper.h"
#include "game/util/sorting_helper.h"

namespace game {

static Saved<int32_t> s_num_rewards_exchanged{"RewardManager::NumRewardsExchanged", 0, {0, 1'000'000}};

// ---- Pools

Ptr<RewardPool> RewardManager::get_pool(TierType tier_type)
{
	return CollectionHelper::find(Data()->m_reward_pools,
	                              [=](const Ptr<RewardPool>& pool) { return pool->TierType() == tier_type; });
}

int32_t RewardManager::get_num_rewards(TierType tier_type)
{
	static constexpr TierType TIERS[] = {TierType::Wood,   TierType::Stone, TierType::Bronze,
	                                     TierType::Silver, TierType::Gold,  TierType::Platinum};
	return CollectionHelper::index_of(TIERS, tier_type) + 1;
}

std::string RewardManager::get_probability_info(TierType tier_type, bool hide_zero_weights)
{
	const Ptr<RewardPool> pool = get_pool(tier_type);
	return pool ? pool->get_probability_info(hide_zero_weights) : "";
}

Ptr<RewardDefinition> RewardManager::get_definition(const std::string& unique_id)
{
	for (const Ptr<RewardPool>& pool : Data()->m_reward_pools)
		if (Ptr<RewardDefinition> definition = pool->get_definition(unique_id)) return definition;
	return parse_definition(unique_id);
}

// ---- Records

template<class Reward, class Definition>
static Ptr<RewardBase> make(const Ptr<RewardDefinition>& definition, RewardSource source)
{
	const Ptr<Definition> of_kind = std::dynamic_pointer_cast<Definition>(definition);
	return of_kind ? std::make_shared<Reward>(of_kind, source) : nullptr;
}

Ptr<RewardBase> RewardManager::create_reward(const Ptr<RewardDefinition>& definition, RewardSource source)
{
	static constexpr std::array FACTORIES = {&make<RewardAnimal, RewardDefinitionAnimal>,
	                                         &make<RewardBoardSocket, RewardDefinitionBoardSocket>,
	                                         &make<RewardCandyLevel, RewardDefinitionCandyLevel>,
	                                         &make<RewardCandy, RewardDefinitionCandy>,
	                                         &make<RewardCurrency, RewardDefinitionCurrency>,
	                                         &make<RewardEgg, RewardDefinitionEgg>};
	for (const auto factory : FACTORIES)
		if (Ptr<RewardBase> reward = factory(definition, source)) return reward;
	return nullptr;
}

Ptr<RewardCurrency> RewardManager::create_reward(TierType tier_type, CurrencyType currency_type,
                                                 RewardSource source)
{
	const Ptr<RewardPool> pool = get_pool(tier_type);
	if (!pool || source == RewardSource::Invalid) return nullptr;
	return create_reward<RewardCurrency>(pool->get_random_definition(currency_type), source);
}

Ptr<RewardCurrency> RewardManager::create_reward(CurrencyType currency_type, RewardSource source)
{
	for (const Ptr<RewardPool>& pool : Data()->m_reward_pools)
		if (Ptr<RewardCurrency> reward = create_reward(pool->TierType(), currency_type, source))
			return reward;
	return nullptr;
}

Ptr<RewardBase> RewardManager::create_reward_random(TierType tier_type, RewardSource source,
                                                    const RewardBlacklist& blacklist)
{
	const Ptr<RewardPool> pool = get_pool(tier_type);
	if (!pool || source == RewardSource::Invalid) return nullptr;
	RewardDefinitions drawn = pool->get_random_definitions(blacklist);
	return create_reward(WeightedObjectHelper::get_random_weighted_entry(drawn), source);
}

// ---- Bundles

Ptr<RewardBundle> RewardManager::create_rewards(const Ptr<RewardDefinition>& definition, RewardSource source)
{
	if (!definition) return nullptr;
	if (definition->is_crate()) return create_rewards_random(definition->TierType(), source);
	return std::make_shared<RewardBundle>(create_reward(definition, source));
}

Ptr<RewardBundle> RewardManager::create_rewards(const RewardDefinitions& definitions, RewardSource source)
{
	return create_rewards(TierType::Bronze, definitions, source);
}

Ptr<RewardBundle> RewardManager::create_rewards(TierType tier_type, const RewardDefinitions& definitions,
                                                RewardSource source)
{
	if (source == RewardSource::Invalid) return nullptr;
	Rewards rewards;
	for (const Ptr<RewardDefinition>& definition : definitions)
		if (Ptr<RewardBase> reward = create_reward(definition, source)) rewards.push_back(std::move(reward));
	return rewards.empty() ? nullptr : std::make_shared<RewardBundle>(tier_type, std::move(rewards));
}

Ptr<RewardBundle> RewardManager::create_rewards(const Ptr<RewardPool>& pool)
{
	return pool ? create_rewards(pool, pool->RewardSource()) : nullptr;
}

Ptr<RewardBundle> RewardManager::create_rewards(const Ptr<RewardPool>& pool, RewardSource source)
{
	return pool ? create_rewards(pool->TierType(), pool->Definitions(), source) : nullptr;
}

Ptr<RewardBundle> RewardManager::create_rewards_random(TierType tier_type, RewardSource source,
                                                       const RewardBlacklist& blacklist)
{
	const Ptr<RewardPool> pool = get_pool(tier_type);
	return pool ? create_rewards(tier_type, pool->get_random_definitions(blacklist), source) : nullptr;
}

Ptr<RewardBundle> RewardManager::create_rewards_random(TierType tier_type, const Ptr<RewardPool>& pool,
                                                       RewardSource source)
{
	return pool ? create_rewards(tier_type, pool->get_random_definitions(), source) : nullptr;
}

Rewards RewardManager::consolidate(Rewards rewards)
{
	std::erase(rewards, nullptr);
	if (QuibHelper::is_any_claimed(rewards)) return rewards;

	Rewards merged;
	for (const Ptr<RewardBase>& reward : rewards)
		if (std::ranges::none_of(merged,
		                         [&](const Ptr<RewardBase>& earlier) { return earlier->merge(*reward); }))
			merged.push_back(reward);
	SortingHelper::sort(merged, SortType::SortOrder, /*ascending=*/true);
	return merged;
}

// ---- Exchanges

int32_t RewardManager::NumRewardsExchanged() { return s_num_rewards_exchanged; }
void RewardManager::set_NumRewardsExchanged(int32_t count) { s_num_rewards_exchanged = count; }

bool RewardManager::IsIncentAvailable()
{
	const double time_latest =
	    std::max({ProductManager::LastPurchaseTime(), IncentivizeManager::TimeOfferwall(),
	              IncentivizeManager::TimeVideo()});
	return Statistics::NumRewards() >= MIN_INCENT_NUM && PlayerManager::Level() >= VIDEO_LEVEL_REQUIREMENT &&
	       IncentivizeManager::is_available(IncentType::Video) &&
	       Main::CurrentTime() - time_latest >= VIDEO_COOLDOWN;
}

Ptr<RewardBase> RewardManager::create_reward_exchange(const Ptr<RewardCurrency>& reward, RewardSource source)
{
	if (!reward) return nullptr;
	RewardBlacklist blacklist;
	blacklist.add(reward->CurrencyType());
	return create_reward_random(reward->TierType(), source, blacklist);
}

Ptr<RewardBase> RewardManager::create_reward_exchange_incent(const Ptr<RewardCurrency>& reward,
                                                             RewardSource source)
{
	static constexpr RewardSource EXCHANGEABLE[] = {RewardSource::DailyReward, RewardSource::Quest,
	                                                RewardSource::RewardKey};
	if (!reward || !IsIncentAvailable()) return nullptr;
	if (reward->CurrencyType() == CurrencyType::VIP || reward->CurrencyType() == CurrencyType::VIPTime)
		return nullptr;
	return CollectionHelper::contains(EXCHANGEABLE, reward->RewardSource())
	           ? create_reward_exchange(reward, source)
	           : nullptr;
}

} // namespace game
