// Queries on lists of rewards, reward definitions and reward bundles. The lists hold pointers, which may be
// null.
#pragma once

#include "game/enums/currency_type.h"
#include "game/enums/reward_source.h"
#include "game/enums/tier_type.h"
#include "game/text/number_texts.h"
#include "game/util/weighted_object.h"

#include <algorithm>

namespace game {

class RewardCurrency;
class RewardDefinitionCurrency;

namespace QuibHelper {

template<class List> void claim(const List& bundles)
{
	for (const auto& bundle : bundles)
		if (bundle) bundle->claim();
}
template<class List> bool is_any_claimed(const List& rewards)
{
	return std::ranges::any_of(rewards, [](const auto& reward) { return reward && reward->IsClaimed(); });
}

// Returns the enum value shared by all items; Invalid if two differ, one is Invalid or the list is empty.
template<class List, class Get> auto get_common(const List& list, Get get)
{
	using E = decltype(get(*list.begin()));
	E common = E(-1);
	for (const auto& item : list) {
		if (!item) continue;
		const E value = get(item);
		if (value == E(-1) || (common != E(-1) && common != value)) return E(-1);
		common = value;
	}
	return common;
}
template<class List> RewardSource get_reward_source(const List& rewards)
{
	return get_common(rewards, [](const auto& reward) { return reward->RewardSource(); });
}
template<class List> TierType get_tier_type(const List& rewards)
{
	return get_common(rewards, [](const auto& reward) {
		const TierType tier = reward->TierType();
		return tier == TierType::Global ? TierType::Invalid : tier;
	});
}
// Returns the distinct tiers in order of first appearance; empty if any tier is Invalid or Global.
template<class List> std::vector<TierType> get_tier_types(const List& rewards)
{
	std::vector<TierType> tiers;
	for (const auto& reward : rewards) {
		if (!reward) continue;
		const TierType tier = reward->TierType();
		if (tier == TierType::Invalid || tier == TierType::Global) return {};
		if (!std::ranges::count(tiers, tier)) tiers.push_back(tier);
	}
	return tiers;
}
template<class List> TierType get_tier_type_max(const List& list) // of rewards or definitions
{
	TierType highest = TierType::Invalid;
	for (const auto& item : list)
		if (item) highest = std::max(highest, item->TierType());
	return highest;
}

// The caller of these templates must include the header of the currency reward class.
template<class Currency, class Item> const Currency* as_currency(const Item& item)
{
	return item ? dynamic_cast<const Currency*>(&*item) : nullptr;
}
template<class Currency = RewardCurrency, class List>
bool contains_reward(const List& rewards, CurrencyType currency_type)
{
	return currency_type != CurrencyType::Invalid && std::ranges::any_of(rewards, [&](const auto& item) {
		       const Currency* const reward = as_currency<Currency>(item);
		       return reward && reward->CurrencyType() == currency_type && reward->CurrencyDelta().IsValid();
	       });
}
template<class Currency = RewardDefinitionCurrency, class List>
std::vector<CurrencyType> get_currency_types(const List& definitions)
{
	std::vector<CurrencyType> types;
	for (const auto& item : definitions)
		if (const Currency* const definition = as_currency<Currency>(item))
			if (const CurrencyType type = definition->CurrencyType();
			    type != CurrencyType::Invalid && !std::ranges::count(types, type))
				types.push_back(type);
	return types;
}
// Removes the definitions of the given currencies, and null entries too. An empty type list removes nothing.
template<class Currency = RewardDefinitionCurrency, class List>
void remove_all(List& definitions, const std::vector<CurrencyType>& currency_types)
{
	if (currency_types.empty()) return;
	std::erase_if(definitions, [&](const auto& item) {
		const Currency* const definition = as_currency<Currency>(item);
		return !item || (definition && std::ranges::count(currency_types, definition->CurrencyType()));
	});
}

// Returns one line per definition, such as "Gems: 2.5%". Chances below 1% are shown as 1%.
template<class List> std::string get_probability_info(const List& definitions, bool hide_zero_weights)
{
	std::string text;
	const auto total = float(WeightedObjectHelper::get_total_weight(definitions));
	for (const auto& definition : definitions) {
		const int32_t weight = definition->Weight();
		if (hide_zero_weights && weight == 0) continue;
		const float fraction = total > 0 ? std::max(float(weight) / total, 0.01f) : 0.01f;
		text += definition->DisplayName() + ": " + StringHelper::build_percent(double(fraction), 0, 2, true) +
		        "\n";
	}
	return text;
}

} // namespace QuibHelper
} // namespace game
