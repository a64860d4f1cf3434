/*
 * Answers questions about lists of rewards and reward definitions, and claims lists of bundles.
 * Two templates do the shared work: get_common looks for a value on which all rewards agree, and
 * get_highest_tier for the largest tier. get_currency_types and remove_all work as a pair, the
 * first collecting the types that the second strikes from another list, as RewardPool does.
 * Nothing is kept between calls.
 */
#include "game/rewards/reward_queries.h"

#include "game/rewards/reward_bundle.h"
#include "game/rewards/reward_kinds.h"
#include "game/text/number_texts.h"
#include "game/util/collection_helper.h"

#include <algorithm>

namespace game {

using CollectionHelper::contains;
using CollectionHelper::find_all;

template<class E> static E get_common(const Rewards& rewards, E (RewardBase::*get)() const)
{
	E common = E::Invalid;
	for (const Ptr<RewardBase>& reward : rewards) {
		if (!reward) continue;
		const E value = (*reward.*get)();
		// Invalid also stands for "no value seen yet", so an Invalid reward has to end the search
		// at once, or the next value would replace it. Wood, null, Wood gives Wood; Wood, Invalid,
		// Wood gives Invalid.
		if (value == E::Invalid || (common != E::Invalid && common != value)) return E::Invalid;
		common = value;
	}
	return common;
}

// Tiers compare by enum value, so the order of the enumerators decides the result. Global gets no
// special treatment here, unlike in get_tier_type.
template<class List> static TierType get_highest_tier(const List& list)
{
	TierType highest = TierType::Invalid;
	for (const auto& item : list)
		if (item) highest = std::max(highest, item->TierType());
	return highest;
}

// The result of each claim is ignored, so one that fails does not keep the later bundles from
// being claimed.
void QuibHelper::claim(const std::vector<Ptr<RewardBundle>>& bundles)
{
	for (const Ptr<RewardBundle>& bundle : bundles)
		if (bundle) bundle->claim();
}

bool QuibHelper::is_any_claimed(const Rewards& rewards)
{
	return std::ranges::any_of(rewards, [](const auto& reward) { return reward && reward->IsClaimed(); });
}

bool QuibHelper::contains_reward(const Rewards& rewards, CurrencyType currency_type)
{
	// Without this test, a reward whose own type is Invalid could count as a match.
	return currency_type != CurrencyType::Invalid &&
	       std::ranges::any_of(find_all<RewardCurrency>(rewards), [=](const auto& reward) {
		       return reward->CurrencyType() == currency_type && reward->CurrencyDelta().IsValid();
	       });
}

RewardSource QuibHelper::get_reward_source(const Rewards& rewards)
{
	return get_common(rewards, &RewardBase::RewardSource);
}

TierType QuibHelper::get_tier_type(const Rewards& rewards)
{
	const TierType tier = get_common(rewards, &RewardBase::TierType);
	return tier == TierType::Global ? TierType::Invalid : tier;
}

std::vector<TierType> QuibHelper::get_tier_types(const Rewards& rewards)
{
	std::vector<TierType> tiers;
	for (const Ptr<RewardBase>& reward : rewards) {
		if (!reward) continue;
		const TierType tier = reward->TierType();
		// One such tier discards the tiers collected so far as well.
		if (tier == TierType::Invalid || tier == TierType::Global) return {};
		if (!contains(tiers, tier)) tiers.push_back(tier);
	}
	return tiers;
}

TierType QuibHelper::get_tier_type_max(const Rewards& rewards) { return get_highest_tier(rewards); }

TierType QuibHelper::get_tier_type_max(const RewardDefinitions& definitions)
{
	return get_highest_tier(definitions);
}

std::vector<CurrencyType> QuibHelper::get_currency_types(const RewardDefinitions& definitions)
{
	std::vector<CurrencyType> types;
	for (const auto& definition : find_all<RewardDefinitionCurrency>(definitions)) {
		const CurrencyType type = definition->CurrencyType();
		if (type != CurrencyType::Invalid && !contains(types, type)) types.push_back(type);
	}
	return types;
}

void QuibHelper::remove_all(RewardDefinitions& definitions, const std::vector<CurrencyType>& currency_types)
{
	if (currency_types.empty()) return;
	std::erase_if(definitions, [&](const Ptr<RewardDefinition>& definition) {
		const auto* const currency = dynamic_cast<const RewardDefinitionCurrency*>(definition.get());
		return !definition || (currency && contains(currency_types, currency->CurrencyType()));
	});
}

std::string QuibHelper::get_probability_info(const RewardDefinitions& definitions, bool hide_zero_weights)
{
	std::string text;
	const auto total = float(WeightedObjectHelper::get_total_weight(definitions));
	for (const Ptr<RewardDefinition>& definition : definitions) {
		if (!definition || (hide_zero_weights && definition->Weight() == 0)) continue;
		// With weights 1 and 199 the shares are 0.005, raised to 0.01, and 0.995, so the printed
		// chances can add up to more than 100%. If the total is 0, each listed definition gets
		// 0.01.
		const float share = total > 0 ? std::max(float(definition->Weight()) / total, 0.01f) : 0.01f;
		text +=
		    definition->DisplayName() + ": " + StringHelper::build_percent(double(share), /*sign=*/0) + "\n";
	}
	return text;
}

} // namespace game
