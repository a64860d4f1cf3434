// What a draw from a reward pool must not yield.
#pragma once

#include "game/util/ptr.h"

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

namespace game {

class CandyDefinition;
class RewardDefinition;
enum class AnimalCategory : int32_t;
enum class AnimalType : int32_t;
enum class CurrencyType : int32_t;
enum class EggType : int32_t;

class RewardBlacklist {
public:
	// Invalid, null and empty values are ignored, except for currencies.
	void add(AnimalCategory animal_category); // Kept, but excludes nothing.
	void add(AnimalType animal_type);
	void add(CurrencyType currency_type) { m_currency_types.push_back(currency_type); }
	void add(EggType egg_type);
	void add(const Ptr<CandyDefinition>& candy);
	void add(const std::string& unique_id);
	void add(const RewardDefinition& definition); // Adds its unique id.
	void add(const RewardBlacklist& other);
	template<class T> void add(const std::vector<T>& values)
	{
		for (const T& value : values) add(value);
	}
	// Excludes the definitions of exactly these classes.
	template<class... T> void add() { (m_reward_types.push_back(T::CLASS_NAME), ...); }
	void clear() { *this = {}; }

	bool is_relevant(const RewardDefinition& definition) const; // Returns true if it is excluded.

private:
	std::vector<AnimalCategory> m_animal_categories;
	std::vector<AnimalType> m_animal_types;
	std::vector<Ptr<CandyDefinition>> m_candy_definitions;
	std::vector<CurrencyType> m_currency_types;
	std::vector<EggType> m_egg_types;
	std::vector<std::string_view> m_reward_types;
	std::vector<std::string> m_unique_ids;
};

} // namespace game
