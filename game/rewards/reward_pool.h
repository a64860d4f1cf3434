// An authored set of reward definitions, to draw from or to grant whole.
#pragma once

#include "game/enums/reward_source.h"
#include "game/rewards/reward_blacklist.h"
#include "game/rewards/reward_definition_kinds.h"

namespace game {

// Draws go by weight and skip what is not available now. A lookup or draw that finds nothing returns null.
class RewardPool : public DefinitionBase, public IWeightedObject {
	RECORD(RewardPool, DefinitionBase)
	FIELDS(m_tier_type, m_reward_source, m_weight, m_animals, m_candy, m_currency, m_eggs)

	RewardPool() = default;
	// Keeps the animals, candies, currencies and eggs among the definitions, and takes their highest tier.
	RewardPool(const RewardDefinitions& definitions, int32_t weight, game::RewardSource source);

	game::TierType TierType() const { return m_tier_type; }
	game::RewardSource RewardSource() const { return m_reward_source; } // Used when it is granted whole.
	int32_t SortOrder() const override { return int32_t(m_tier_type); }
	std::string DisplayName() const override;
	int32_t Weight() const override { return m_weight; }
	void cache_weight() override {}

	RewardDefinitions Definitions() const; // Animals, candies, currencies, eggs, in this order.
	int32_t NumDefinitions() const { return int32_t(Definitions().size()); }
	Ptr<RewardDefinition> get_definition(const std::string& unique_id) const;
	RewardDefinitions
	get_definitions(const std::vector<std::string>& unique_ids) const; // One entry for each id.

	// Draws as many different definitions as the tier allows, or fewer if too few are available.
	RewardDefinitions get_random_definitions(const RewardBlacklist& blacklist = {}) const;
	Ptr<RewardDefinitionCurrency> get_random_definition(CurrencyType currency_type) const;
	// Draws one of class T. The blacklist does not apply when T is the animal, candy or egg class.
	template<class T = RewardDefinition>
	Ptr<T> get_random_definition(const RewardBlacklist& blacklist = {}) const
	{
		return std::dynamic_pointer_cast<T>(get_random_definition(T::CLASS_NAME, blacklist));
	}
	std::string get_probability_info(bool hide_zero_weights) const;

private:
	Ptr<RewardDefinition> get_random_definition(std::string_view class_name,
	                                            const RewardBlacklist& blacklist) const;
	RewardDefinitions get_first_currencies() const;

	game::TierType m_tier_type = game::TierType::Invalid;
	game::RewardSource m_reward_source = game::RewardSource::Invalid;
	int32_t m_weight = 0;
	std::vector<Ptr<RewardDefinitionAnimal>> m_animals;
	std::vector<Ptr<RewardDefinitionCandy>> m_candy;
	std::vector<Ptr<RewardDefinitionCurrency>> m_currency;
	std::vector<Ptr<RewardDefinitionEgg>> m_eggs;
};

} // namespace game
