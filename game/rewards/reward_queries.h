// Queries on lists of rewards, reward definitions and reward bundles. Null entries are skipped.
#pragma once

#include "game/rewards/reward_base.h"
#include "game/rewards/reward_definition.h"

namespace game {

class RewardBundle;
enum class CurrencyType : int32_t;

namespace QuibHelper {

void claim(const std::vector<Ptr<RewardBundle>>& bundles);
bool is_any_claimed(const Rewards& rewards);
bool contains_reward(const Rewards& rewards, CurrencyType currency_type); // with a valid delta

// These return the value shared by all rewards; Invalid if two differ, one is Invalid or the list is empty.
RewardSource get_reward_source(const Rewards& rewards);
TierType get_tier_type(const Rewards& rewards); // Global counts as Invalid.

// Returns the distinct tiers in order of first appearance; empty if any tier is Invalid or Global.
std::vector<TierType> get_tier_types(const Rewards& rewards);
TierType get_tier_type_max(const Rewards& rewards); // Invalid for an empty list
TierType get_tier_type_max(const RewardDefinitions& definitions);

std::vector<CurrencyType> get_currency_types(const RewardDefinitions& definitions); // distinct
// Removes the definitions of the given currencies, and null entries too. An empty type list removes nothing.
void remove_all(RewardDefinitions& definitions, const std::vector<CurrencyType>& currency_types);

// Returns one line per definition, such as "Gems: 2.5%". Chances below 1% are shown as 1%.
std::string get_probability_info(const RewardDefinitions& definitions, bool hide_zero_weights);

} // namespace QuibHelper
} // namespace game
