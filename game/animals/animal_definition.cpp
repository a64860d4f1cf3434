#include "game/animals/animal_definition.h"

#include "game/enums/festival_type.h"
#include "game/enums/tier_type.h"
#include "game/events/gacha/animal_gacha_manager.h"
#include "game/rules/animal_rules.h"
#include "game/text/string_cache.h"

namespace game {

void AnimalDefinition::setup(double profit, game::Rarity rarity)
{
	if (IsHybrid()) m_base_types = {m_animal_type_base_a, m_animal_type_base_b};
	if (profit > 0) m_profit = profit;
	if (rarity >= Rarity::Common && rarity <= Rarity::Legendary) m_rarity = rarity;
}

std::string AnimalDefinition::DisplayName() const
{
	return StringCache::DISPLAY_NAMES_ANIMAL_TYPE[m_animal_type];
}

std::string AnimalDefinition::DisplayNameLower() const
{
	return StringCache::DISPLAY_NAMES_ANIMAL_TYPE_LOWER[m_animal_type];
}

bool AnimalDefinition::IsBaseType() const { return EnumHelper::is_base_type(m_animal_type); }

AnimalType AnimalDefinition::get_base_type_compatible(game::AnimalType animal_type) const
{
	if (animal_type == AnimalType::Invalid || m_base_types.empty()) return AnimalType::Invalid;
	if (animal_type == m_base_types.front()) return m_base_types.back();
	return animal_type == m_base_types.back() ? m_base_types.front() : AnimalType::Invalid;
}

bool AnimalDefinition::IsInGachaPoolBronze() const
{
	return IsGacha() && m_rarity >= AnimalGachaManager::get_rarity_min(TierType::Bronze);
}

bool AnimalDefinition::IsInGachaPoolSilver() const
{
	return IsGacha() && m_rarity >= AnimalGachaManager::get_rarity_min(TierType::Silver);
}

FestivalType AnimalDefinition::FestivalType() const { return FestivalType::Invalid; }

} // namespace game
