#include "game/rewards/reward_definition_kinds.h"

#include "engine/content/texts.h"
#include "engine/core/random.h"
#include "engine/values/format.h"
#include "game/animals/animal_definition.h"
#include "game/animals/eggs/egg_manager.h"
#include "game/economy/wallet/currency_texts.h"
#include "game/rules/animal_rules.h"
#include "game/rules/rarity_rules.h"
#include "game/text/list_texts.h"
#include "game/text/number_texts.h"
#include "game/text/string_cache.h"
#include "game/util/collection_helper.h"

#include <cmath>

namespace game {

using engine::Texts;
using EnumHelper::get_enum;
using EnumHelper::get_string;

// ---- Range

RewardDefinitionRange::RewardDefinitionRange(double min_value, double max_value, game::TierType tier_type,
                                             int32_t weight, int32_t sort_order)
    : RewardDefinition(tier_type, weight, sort_order), m_min_value(min_value), m_max_value(max_value)
{}

double RewardDefinitionRange::get_value() const
{
	return IsRandomValue() ? engine::Random::global().range(float(MinValue()), float(MaxValue()))
	                       : MaxValue();
}

std::string RewardDefinitionRange::get_value_range(bool is_comma_formatted) const
{
	const auto text_of = [&](double value) {
		// The plain form is part of a reward's id, which must not depend on the language.
		return is_comma_formatted ? StringHelper::to_string(value) : StringHelper::to_stored_string(value);
	};
	if (!IsRandomValue()) return text_of(MinValue());
	std::string range = text_of(MinValue()) + "-" + text_of(MaxValue());
	if (!is_comma_formatted) std::erase(range, ',');
	return range;
}

bool RewardDefinitionRange::matches_parts(const IdParts& parts) const
{
	const std::string range =
	    CollectionHelper::find(parts, [](const std::string& part) { return part.find('-') != part.npos; });
	return !range.empty() && range == get_value_range(/*is_comma_formatted=*/false);
}

// Returns "2.500000e010" for 25 billion.
static std::string to_exponent_id(double value)
{
	const int32_t exponent = value != 0 ? int32_t(std::floor(std::log10(std::abs(value)))) : 0;
	return engine::format("{0:F6}e{1:000}", value / std::pow(10.0, exponent), exponent);
}

std::string RewardDefinitionRange::get_value_id() const
{
	const bool is_small = MinValue() < INT32_MAX && MaxValue() < INT32_MAX;
	const auto id_of = [=](double value) {
		return is_small ? engine::format_number(std::floor(value), "000") : to_exponent_id(value);
	};
	const std::string low = id_of(MinValue());
	const std::string high = id_of(MaxValue());
	return low == high ? low : low + "-" + high;
}

// ---- Currency

RewardDefinitionCurrency::RewardDefinitionCurrency(game::CurrencyType currency_type, double min_value,
                                                   double max_value, game::TierType tier_type, int32_t weight,
                                                   int32_t sort_order)
    : RewardDefinitionRange(min_value, max_value, tier_type, weight, sort_order),
      m_currency_type(currency_type)
{
	m_unique_id = RewardDefinitionCurrency::get_unique_id();
}

RewardDefinitionCurrency::RewardDefinitionCurrency(game::CurrencyType currency_type, double amount,
                                                   game::TierType tier_type, int32_t weight,
                                                   int32_t sort_order)
    : RewardDefinitionCurrency(currency_type, amount, amount, tier_type, weight, sort_order)
{}

RewardDefinitionCurrency::RewardDefinitionCurrency(const CurrencyDelta& delta, game::TierType tier_type,
                                                   int32_t weight, int32_t sort_order)
    : RewardDefinitionCurrency(delta.CurrencyType(), delta.Amount(), tier_type, weight, sort_order)
{}

std::string RewardDefinitionCurrency::DisplayName() const
{
	if (IsRandomValue())
		return StringHelper::build_count(m_currency_type, m_max_value,
		                                 get_value_range(/*is_comma_formatted=*/true));
	if (m_max_value <= 1) return StringCache::DISPLAY_NAMES_CURRENCY_TYPE[m_currency_type];
	return StringHelper::build_string(m_currency_type, m_max_value, /*sign=*/0);
}

std::string RewardDefinitionCurrency::get_unique_id() const
{
	return join_id(RewardDefinition::get_unique_id(),
	               {get_tier_id(), get_string(m_currency_type), get_value_id()});
}

bool RewardDefinitionCurrency::matches_parts(const IdParts& parts) const
{
	return get_enum<game::CurrencyType>(parts) == m_currency_type &&
	       RewardDefinitionRange::matches_parts(parts);
}

// ---- Candy

RewardDefinitionCandy::RewardDefinitionCandy(int32_t level_delta, double min_value, double max_value,
                                             game::TierType tier_type, int32_t weight, int32_t sort_order)
    : RewardDefinitionRange(min_value, max_value, tier_type, weight, sort_order), m_level_delta(level_delta)
{
	m_unique_id = RewardDefinitionCandy::get_unique_id();
}

RewardDefinitionCandy::RewardDefinitionCandy(int32_t level_delta, double amount, game::TierType tier_type,
                                             int32_t weight, int32_t sort_order)
    : RewardDefinitionCandy(level_delta, amount, amount, tier_type, weight, sort_order)
{}

std::string RewardDefinitionCandy::DisplayName() const
{
	return Texts::get(MaxValue() == 1 ? "DISPLAY_NAME_CANDY" : "DISPLAY_NAME_PLURAL_CANDY");
}

std::string RewardDefinitionCandy::get_unique_id() const
{
	return join_id(RewardDefinition::get_unique_id(), {"L:" + std::to_string(m_level_delta), get_value_id()});
}

bool RewardDefinitionCandy::matches_parts(const IdParts& parts) const
{
	return CollectionHelper::contains(parts, "Candy") && engine::parse_int(parts.back()) &&
	       RewardDefinitionRange::matches_parts(parts);
}

// ---- Animal

RewardDefinitionAnimal::RewardDefinitionAnimal(game::AnimalType animal_type, game::TierType tier_type,
                                               int32_t weight, int32_t sort_order)
    : RewardDefinition(tier_type, weight, sort_order), m_animal_type(animal_type)
{
	m_unique_id = RewardDefinitionAnimal::get_unique_id();
}

RewardDefinitionAnimal::RewardDefinitionAnimal(game::Rarity rarity, game::TierType tier_type, int32_t weight,
                                               int32_t sort_order)
    : RewardDefinition(tier_type, weight, sort_order), m_rarity(rarity)
{
	m_unique_id = RewardDefinitionAnimal::get_unique_id();
}

RewardDefinitionAnimal::RewardDefinitionAnimal(const Ptr<AnimalDefinition>& definition,
                                               game::TierType tier_type, int32_t weight, int32_t sort_order)
    : RewardDefinitionAnimal(definition ? definition->AnimalType() : AnimalType::Invalid, tier_type, weight,
                             sort_order)
{}

AnimalCategory RewardDefinitionAnimal::AnimalCategory() const
{
	return EnumHelper::get_animal_category(m_animal_type);
}

std::string RewardDefinitionAnimal::DisplayName() const
{
	return IsRandom() ? Texts::format("LABEL_RANDOM_X", {StringCache::DISPLAY_NAMES_RARITY[m_rarity]})
	                  : StringCache::DISPLAY_NAMES_ANIMAL_TYPE[m_animal_type];
}

std::string RewardDefinitionAnimal::get_unique_id() const
{
	return join_id(RewardDefinition::get_unique_id(),
	               {IsRandom() ? get_string(m_rarity) : get_string(m_animal_type)});
}

void RewardDefinitionAnimal::clamp_tier_type()
{
	static constexpr game::TierType TIERS_BY_RARITY[] = {TierType::Wood,   TierType::Stone,
	                                                     TierType::Bronze, TierType::Silver,
	                                                     TierType::Gold,   TierType::Platinum};
	if (const int32_t index = EnumHelper::get_index(m_rarity); index >= 0)
		m_tier_type = TIERS_BY_RARITY[index];
	else
		RewardDefinition::clamp_tier_type();
}

bool RewardDefinitionAnimal::matches_parts(const IdParts& parts) const
{
	return get_enum<game::Rarity>(parts) == m_rarity && get_enum<game::AnimalType>(parts) == m_animal_type;
}

// ---- Egg

RewardDefinitionEgg::RewardDefinitionEgg(game::EggType egg_type, game::AnimalCategory animal_category,
                                         bool is_egg_box, game::TierType tier_type, int32_t weight,
                                         int32_t sort_order)
    : RewardDefinition(tier_type, weight, sort_order),
      m_egg_type(egg_type),
      m_animal_category(animal_category),
      m_is_egg_box(is_egg_box)
{
	m_unique_id = RewardDefinitionEgg::get_unique_id();
}

RewardDefinitionEgg::RewardDefinitionEgg(game::EggType egg_type, game::TierType tier_type, int32_t weight,
                                         int32_t sort_order)
    : RewardDefinitionEgg(egg_type, AnimalCategory::Invalid, /*is_egg_box=*/false, tier_type, weight,
                          sort_order)
{}

Rarity RewardDefinitionEgg::RarityMin() const { return EnumHelper::get_rarity_min(m_egg_type); }
Rarity RewardDefinitionEgg::RarityMax() const { return EnumHelper::get_rarity_max(m_egg_type); }

std::string RewardDefinitionEgg::DisplayName() const
{
	return IsRandom() ? Texts::get("LABEL_RANDOM_EGG")
	                  : EggManager::get_display_name(m_egg_type, m_animal_category);
}

std::string RewardDefinitionEgg::get_unique_id() const
{
	return join_id(RewardDefinition::get_unique_id(),
	               {get_string(m_tier_type), get_string(m_egg_type), get_string(m_animal_category)});
}

bool RewardDefinitionEgg::matches_parts(const IdParts& parts) const
{
	return get_enum<game::EggType>(parts) == m_egg_type &&
	       get_enum<game::AnimalCategory>(parts) == m_animal_category;
}

// ---- Candy level and board socket

RewardDefinitionAmount::RewardDefinitionAmount(int32_t amount, game::TierType tier_type, int32_t weight,
                                               int32_t sort_order)
    : RewardDefinition(tier_type, weight, sort_order), m_amount(amount)
{
	m_unique_id = RewardDefinitionAmount::get_unique_id();
}

std::string RewardDefinitionAmount::get_unique_id() const
{
	return join_id(RewardDefinition::get_unique_id(), {"A:" + std::to_string(m_amount)});
}

std::string RewardDefinitionCandyLevel::DisplayName() const { return Texts::get("DISPLAY_NAME_CANDY"); }
std::string RewardDefinitionBoardSocket::DisplayName() const
{
	return Texts::get("DISPLAY_NAME_MERGE_SOCKET");
}

} // namespace game
