// The kinds of reward definition. Every constructor ends with the tier, the weight and the sort order.
#pragma once

#include "game/enums/animal_category.h"
#include "game/enums/animal_type.h"
#include "game/enums/currency_type.h"
#include "game/enums/egg_type.h"
#include "game/enums/rarity.h"
#include "game/rewards/reward_definition.h"

namespace game {

class AnimalDefinition;
class CurrencyDelta;

// A value that is drawn from a range, both ends included.
class RewardDefinitionRange : public RewardDefinition {
	RECORD(RewardDefinitionRange, RewardDefinition)
	FIELDS(m_min_value, m_max_value)

	RewardDefinitionRange() = default;
	RewardDefinitionRange(double min_value, double max_value, game::TierType tier_type, int32_t weight,
	                      int32_t sort_order);

	virtual double MinValue() const { return m_min_value; }
	virtual double MaxValue() const { return m_max_value; }
	bool IsRandomValue() const { return MinValue() != MaxValue(); }
	double get_value() const;                                   // May have a fraction.
	std::string get_value_range(bool is_comma_formatted) const; // "1,000-2,500"

protected:
	bool matches_parts(const IdParts& parts) const override;
	std::string get_value_id() const;

	double m_min_value = 0;
	double m_max_value = 0;
};

class RewardDefinitionCurrency : public RewardDefinitionRange {
	RECORD(RewardDefinitionCurrency, RewardDefinitionRange)
	FIELDS(m_currency_type)

	RewardDefinitionCurrency() = default;
	RewardDefinitionCurrency(game::CurrencyType currency_type, double min_value, double max_value,
	                         game::TierType tier_type = game::TierType::Wood, int32_t weight = 1,
	                         int32_t sort_order = 0);
	RewardDefinitionCurrency(game::CurrencyType currency_type, double amount,
	                         game::TierType tier_type = game::TierType::Wood, int32_t weight = 1,
	                         int32_t sort_order = 0);
	explicit RewardDefinitionCurrency(const CurrencyDelta& delta,
	                                  game::TierType tier_type = game::TierType::Wood, int32_t weight = 1,
	                                  int32_t sort_order = 0);

	game::CurrencyType CurrencyType() const { return m_currency_type; }
	std::string DisplayName() const override;
	std::string get_unique_id() const override;

private:
	bool matches_parts(const IdParts& parts) const override;

	game::CurrencyType m_currency_type = game::CurrencyType::Invalid;
};

// Candies whose level is the player's highest candy level plus a delta.
class RewardDefinitionCandy : public RewardDefinitionRange {
	RECORD(RewardDefinitionCandy, RewardDefinitionRange)
	FIELDS(m_amount, m_level_delta)

	RewardDefinitionCandy() = default;
	RewardDefinitionCandy(int32_t level_delta, double min_value, double max_value,
	                      game::TierType tier_type = game::TierType::Wood, int32_t weight = 1,
	                      int32_t sort_order = 0);
	RewardDefinitionCandy(int32_t level_delta, double amount, game::TierType tier_type = game::TierType::Wood,
	                      int32_t weight = 1, int32_t sort_order = 0);

	int32_t LevelDelta() const { return m_level_delta; }
	double MinValue() const override { return m_min_value <= 0 && m_amount > 0 ? m_amount : m_min_value; }
	double MaxValue() const override { return m_max_value <= 0 && m_amount > 0 ? m_amount : m_max_value; }
	std::string DisplayName() const override;
	std::string get_unique_id() const override;

private:
	bool matches_parts(const IdParts& parts) const override;

	int32_t m_amount = 0; // Authored in place of the range, for a fixed count.
	int32_t m_level_delta = 0;
};

// One animal of a species, or a random one of a rarity.
class RewardDefinitionAnimal : public RewardDefinition {
	RECORD(RewardDefinitionAnimal, RewardDefinition)
	FIELDS(m_animal_type, m_rarity)

	RewardDefinitionAnimal() = default;
	explicit RewardDefinitionAnimal(game::AnimalType animal_type,
	                                game::TierType tier_type = game::TierType::Wood, int32_t weight = 1,
	                                int32_t sort_order = 0);
	explicit RewardDefinitionAnimal(game::Rarity rarity, game::TierType tier_type = game::TierType::Wood,
	                                int32_t weight = 1, int32_t sort_order = 0);
	explicit RewardDefinitionAnimal(const Ptr<AnimalDefinition>& definition,
	                                game::TierType tier_type = game::TierType::Wood, int32_t weight = 1,
	                                int32_t sort_order = 0);

	game::AnimalType AnimalType() const { return m_animal_type; }
	game::AnimalCategory AnimalCategory() const;
	game::Rarity Rarity() const { return m_rarity; }
	bool IsRandom() const
	{
		return m_animal_type == game::AnimalType::Invalid && m_rarity != game::Rarity::Invalid;
	}
	std::string DisplayName() const override;
	std::string get_unique_id() const override;
	void clamp_tier_type() override; // The rarity decides the tier.

private:
	bool matches_parts(const IdParts& parts) const override;

	game::AnimalType m_animal_type = game::AnimalType::Invalid;
	game::Rarity m_rarity = game::Rarity::Invalid;
};

// One egg or egg box; a random one if the type is Invalid.
class RewardDefinitionEgg : public RewardDefinition {
	RECORD(RewardDefinitionEgg, RewardDefinition)
	FIELDS(m_egg_type, m_animal_category, m_is_egg_box)

	RewardDefinitionEgg() = default;
	RewardDefinitionEgg(game::EggType egg_type, game::AnimalCategory animal_category, bool is_egg_box,
	                    game::TierType tier_type = game::TierType::Wood, int32_t weight = 1,
	                    int32_t sort_order = 0);
	explicit RewardDefinitionEgg(game::EggType egg_type, game::TierType tier_type = game::TierType::Wood,
	                             int32_t weight = 1, int32_t sort_order = 0);

	game::EggType EggType() const { return m_egg_type; }
	game::AnimalCategory AnimalCategory() const { return m_animal_category; }
	bool IsEggBox() const { return m_is_egg_box; }
	bool IsRandom() const { return m_egg_type == game::EggType::Invalid; }
	Rarity RarityMin() const;
	Rarity RarityMax() const;
	std::string DisplayName() const override;
	std::string get_unique_id() const override;

private:
	bool matches_parts(const IdParts& parts) const override;

	game::EggType m_egg_type = game::EggType::Invalid;
	game::AnimalCategory m_animal_category = game::AnimalCategory::Invalid;
	bool m_is_egg_box = false;
};

// The base of the two kinds that hold one whole number.
class RewardDefinitionAmount : public RewardDefinition {
	RECORD(RewardDefinitionAmount, RewardDefinition)
	FIELDS(m_amount)

	RewardDefinitionAmount() = default;
	explicit RewardDefinitionAmount(int32_t amount, game::TierType tier_type = game::TierType::Wood,
	                                int32_t weight = 1, int32_t sort_order = 0);

	int32_t Amount() const { return m_amount; }
	std::string get_unique_id() const override;

private:
	int32_t m_amount = 0;
};

// Announces a candy level, the amount; it grants nothing.
class RewardDefinitionCandyLevel : public RewardDefinitionAmount {
	RECORD(RewardDefinitionCandyLevel, RewardDefinitionAmount)

	using RewardDefinitionAmount::RewardDefinitionAmount;
	std::string DisplayName() const override;
};

// More sockets on the board.
class RewardDefinitionBoardSocket : public RewardDefinitionAmount {
	RECORD(RewardDefinitionBoardSocket, RewardDefinitionAmount)

	using RewardDefinitionAmount::RewardDefinitionAmount;
	std::string DisplayName() const override;
};

} // namespace game
