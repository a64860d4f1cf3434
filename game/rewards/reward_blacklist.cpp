/*
 * Gathers the values that a draw has to avoid and tests reward definitions against them.
 * Duplicates are kept, as they only lengthen the search. is_relevant() first compares the id and
 * class, which apply to every definition, and then the one list that belongs to the definition's
 * kind.
 */
#include "game/rewards/reward_blacklist.h"

#include "game/board/candy_manager.h"
#include "game/rewards/reward_kinds.h"
#include "game/util/collection_helper.h"

namespace game {

using CollectionHelper::contains;

void RewardBlacklist::add(AnimalCategory animal_category)
{
	if (animal_category != AnimalCategory::Invalid) m_animal_categories.push_back(animal_category);
}

void RewardBlacklist::add(AnimalType animal_type)
{
	if (animal_type != AnimalType::Invalid) m_animal_types.push_back(animal_type);
}

void RewardBlacklist::add(EggType egg_type)
{
	if (egg_type != EggType::Invalid) m_egg_types.push_back(egg_type);
}

void RewardBlacklist::add(const Ptr<CandyDefinition>& candy)
{
	if (candy) m_candy_definitions.push_back(candy);
}

void RewardBlacklist::add(const std::string& unique_id)
{
	if (!unique_id.empty()) m_unique_ids.push_back(unique_id);
}

void RewardBlacklist::add(const RewardDefinition& definition) { add(definition.UniqueID()); }

void RewardBlacklist::add(const RewardBlacklist& other)
{
	// Appending a list to itself would invalidate the iterators of the loop that reads it.
	if (&other == this) return;
	add(other.m_animal_categories);
	add(other.m_animal_types);
	add(other.m_candy_definitions);
	add(other.m_currency_types);
	add(other.m_egg_types);
	add(other.m_unique_ids);
	// Class names have no add() overload of their own, so they are copied directly.
	m_reward_types.insert(m_reward_types.end(), other.m_reward_types.begin(), other.m_reward_types.end());
}

bool RewardBlacklist::is_relevant(const RewardDefinition& definition) const
{
	// The class name has to match exactly, whereas the casts below also accept derived classes.
	if (contains(m_unique_ids, definition.UniqueID()) || contains(m_reward_types, definition.class_name()))
		return true;
	if (const auto* animal = dynamic_cast<const RewardDefinitionAnimal*>(&definition))
		return contains(m_animal_types, animal->AnimalType());
	if (const auto* candy = dynamic_cast<const RewardDefinitionCandy*>(&definition))
		return contains(m_candy_definitions, CandyManager::get_definition(RewardCandy::get_level(candy)));
	if (const auto* currency = dynamic_cast<const RewardDefinitionCurrency*>(&definition))
		return contains(m_currency_types, currency->CurrencyType());
	const auto* egg = dynamic_cast<const RewardDefinitionEgg*>(&definition);
	// A kind without a list of its own can be excluded only by its id or class.
	return egg && contains(m_egg_types, egg->EggType());
}

} // namespace game
