#include "game/economy/player/perk_meta_data.h"

namespace game {

PerkMetaData::PerkMetaData(std::vector<game::PerkType> types, const Arguments& qualifiers)
{
	set(std::move(types), qualifiers);
}

void PerkMetaData::set(game::PerkType type, const Arguments& qualifiers)
{
	clear();
	PerkType = type;
	const auto pick = [&](auto&... values) { ((values = EnumHelper::get_enum(qualifiers, values)), ...); };
	pick(AnimalCategory, AnimalEvolutionLine, AnimalType, CurrencyType, EggType, FestivalType,
	     HabitatCategory, HabitatType, IncentType, LineageType, LuckyEventType, ProductType, Rarity,
	     RewardSource, TierType);
}

void PerkMetaData::set(std::vector<game::PerkType> types, const Arguments& qualifiers)
{
	set(game::PerkType::Invalid, qualifiers);
	PerkTypes = std::move(types);
}

} // namespace game
