/*
 * Splits a list of reward definitions by kind and gives them back whole, by id or by weighted
 * draw. The random picks all go through draw(), which filters its own copy of the candidates and
 * then chooses by weight. A set of rewards begins with the first-time currencies and is filled up
 * by repeated draws, each pick being added to a local blacklist. None of the methods changes the
 * pool's lists, so they can be called in any order once the pool is built.
 */
#include "game/rewards/reward_pool.h"

#include "game/economy/statistics/statistics.h"
#include "game/rewards/reward_kinds.h"
#include "game/rewards/reward_manager.h"
#include "game/rewards/reward_queries.h"
#include "game/util/collection_helper.h"
#include "game/util/enum_helper.h"

namespace game {

using CollectionHelper::find_all;

// Takes the candidates by value because the blacklisted ones are erased from the vector. Entries
// must not be null, since each is dereferenced for the check.
template<class T> static Ptr<T> draw(std::vector<Ptr<T>> candidates, const RewardBlacklist& blacklist = {})
{
	std::erase_if(candidates, [&](const Ptr<T>& candidate) { return blacklist.is_relevant(*candidate); });
	return WeightedObjectHelper::get_random_weighted_entry(candidates);
}

// The tier is taken from the whole list, so a definition of a kind that is not kept can still
// raise it.
RewardPool::RewardPool(const RewardDefinitions& definitions, int32_t weight, game::RewardSource source)
    : m_tier_type(QuibHelper::get_tier_type_max(definitions)),
      m_reward_source(source),
      m_weight(weight),
      m_animals(find_all<RewardDefinitionAnimal>(definitions)),
      m_candy(find_all<RewardDefinitionCandy>(definitions)),
      m_currency(find_all<RewardDefinitionCurrency>(definitions)),
      m_eggs(find_all<RewardDefinitionEgg>(definitions))
{}

std::string RewardPool::DisplayName() const { return EnumHelper::get_string(m_tier_type); }

RewardDefinitions RewardPool::Definitions() const
{
	RewardDefinitions all(m_animals.begin(), m_animals.end());
	all.insert(all.end(), m_candy.begin(), m_candy.end());
	all.insert(all.end(), m_currency.begin(), m_currency.end());
	all.insert(all.end(), m_eggs.begin(), m_eggs.end());
	return all;
}

Ptr<RewardDefinition> RewardPool::get_definition(const std::string& unique_id) const
{
	if (unique_id.empty()) return nullptr;
	return CollectionHelper::find(Definitions(), [&](const Ptr<RewardDefinition>& definition) {
		return definition->UniqueID() == unique_id || definition->matches(unique_id);
	});
}

RewardDefinitions RewardPool::get_definitions(const std::vector<std::string>& unique_ids) const
{
	RewardDefinitions found;
	// An id that matches nothing adds a null, so entry i of the result belongs to id i.
	for (const std::string& unique_id : unique_ids) found.push_back(get_definition(unique_id));
	return found;
}

// A currency that the player has never had as a reward may come with a fixed first amount, ahead of any draw.
RewardDefinitions RewardPool::get_first_currencies() const
{
	RewardDefinitions first;
	for (const Ptr<RewardDefinitionCurrency>& candidate : m_currency) {
		const CurrencyType type = candidate->CurrencyType();
		if (Statistics::get_num_acquired_reward(type) > 0) continue;
		// Without a positive initial amount the currency gets no entry here and stays a candidate
		// for the ordinary draw.
		if (const double amount = RewardManager::get_amount_initial(type, m_tier_type); amount > 0)
			first.push_back(std::make_shared<RewardDefinitionCurrency>(type, amount, TierType::Wood, 1,
			                                                           candidate->SortOrder()));
	}
	return first;
}

RewardDefinitions RewardPool::get_random_definitions(const RewardBlacklist& blacklist) const
{
	const auto num_wanted = size_t(RewardManager::get_num_rewards(m_tier_type));
	if (num_wanted == 0) return {};

	RewardDefinitions result = get_first_currencies();
	RewardDefinitions candidates = Definitions();
	// These currencies are already in the result, so a draw must not give them a second time.
	QuibHelper::remove_all(candidates, QuibHelper::get_currency_types(result));

	// A copy, so that picks can be added without changing the caller's list. With 3 wanted, no
	// first currency and 5 candidates of which 2 are available, the third draw returns null and
	// ends the loop.
	RewardBlacklist excluded = blacklist;
	for (size_t count = result.size(); count < candidates.size() && result.size() < num_wanted; ++count) {
		const Ptr<RewardDefinition> chosen = draw(candidates, excluded);
		if (!chosen) break;
		excluded.add(*chosen);
		result.push_back(chosen);
	}
	return result;
}

Ptr<RewardDefinitionCurrency> RewardPool::get_random_definition(CurrencyType currency_type) const
{
	return draw(
	    find_all(m_currency, [=](const auto& each) { return each->CurrencyType() == currency_type; }));
}

// A class name that is none of the four draws from all kinds, and the template in the header then
// casts the pick to T.
Ptr<RewardDefinition> RewardPool::get_random_definition(std::string_view class_name,
                                                        const RewardBlacklist& blacklist) const
{
	if (class_name == RewardDefinitionAnimal::CLASS_NAME) return draw(m_animals);
	if (class_name == RewardDefinitionCandy::CLASS_NAME) return draw(m_candy);
	if (class_name == RewardDefinitionCurrency::CLASS_NAME) return draw(m_currency, blacklist);
	if (class_name == RewardDefinitionEgg::CLASS_NAME) return draw(m_eggs);
	return draw(Definitions(), blacklist);
}

std::string RewardPool::get_probability_info(bool hide_zero_weights) const
{
	return QuibHelper::get_probability_info(Definitions(), hide_zero_weights);
}

} // namespace game
