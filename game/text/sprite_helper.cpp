/*
 * Picks the name of an icon by plain comparisons and switches, without any state or check that
 * such a sprite exists. The overloads for a single value return fixed names or build them from the
 * enum member's name, so renaming such a member also changes the sprite that is asked for. The
 * overloads with a prefix compose a name instead: get_suffix() turns the rarity or tier into a
 * number or a member name, and the overload with two strings joins the parts and tidies the
 * underscores.
 */
#include "game/text/sprite_helper.h"

#include "game/enums/animal_category.h"
#include "game/enums/animal_type.h"
#include "game/enums/candy_box_type.h"
#include "game/enums/currency_type.h"
#include "game/enums/difficulty.h"
#include "game/enums/perk_type.h"
#include "game/enums/rarity.h"
#include "game/enums/system_type.h"
#include "game/enums/tier_type.h"
#include "game/rules/animal_rules.h"
#include "game/rules/event_rules.h"
#include "game/rules/rarity_rules.h"
#include "game/text/text_search.h"
#include "game/util/time_helper.h"

namespace game {

std::string SpriteHelper::get_sprite_name(AnimalCategory animal_category)
{
	// Invalid, Global and numbers that match no member share the Unknown icon, so this overload
	// never returns an empty string.
	const bool is_known = engine::is_declared(animal_category) &&
	                      animal_category != AnimalCategory::Invalid &&
	                      animal_category != AnimalCategory::Global;
	return "IconAnimalCategory_" + (is_known ? std::string(engine::name_of(animal_category)) : "Unknown");
}

std::string SpriteHelper::get_sprite_name(CandyBoxType candy_box_type)
{
	// Every type but VideoUpgrade gets the standard box, a newly added one included.
	return candy_box_type == CandyBoxType::VideoUpgrade ? "SpriteCandyBoxVideo" : "SpriteCandyBoxStandard";
}

std::string SpriteHelper::get_sprite_name(CurrencyType currency_type)
{
	switch (currency_type) {
	case CurrencyType::Festival: return "IconCurrencyFestivalSmall";
	case CurrencyType::Premium:
	case CurrencyType::PremiumIAP:
	case CurrencyType::PremiumTapjoy:
	case CurrencyType::PremiumVideo: return "IconCurrencyPremium";
	case CurrencyType::Soft: return "IconCurrencySoftSmall";
	case CurrencyType::TokenFortuneWheel: return "IconFortuneWheel";
	case CurrencyType::TokenProductCurrencySoft: return "IconTokenProductSoft";
	case CurrencyType::Treat: return "Icon_EvolveTreat_Universal";
	// These sprites are named after the member itself, so XP gives "IconXP". A new member belongs
	// in this group only if its icon follows that pattern.
	case CurrencyType::RewardKey:
	case CurrencyType::TokenGachaBronze:
	case CurrencyType::TokenGachaSilver:
	case CurrencyType::TokenGachaGold:
	case CurrencyType::TokenQuestRefresh:
	case CurrencyType::TokenQuestSkip:
	case CurrencyType::TokenProfitBoost:
	case CurrencyType::VIP:
	case CurrencyType::VIPTime:
	case CurrencyType::XP: return "Icon" + std::string(engine::name_of(currency_type));
	// Currencies not listed above, such as EggPoint and HabitatPoint, end here.
	default: return {};
	}
}

std::string SpriteHelper::get_sprite_name(Difficulty difficulty)
{
	if (difficulty == Difficulty::Hard) return "Icon_Quest_Hard";
	return difficulty == Difficulty::Extreme ? "Icon_Quest_Extreme" : "";
}

std::string SpriteHelper::get_sprite_name(PerkType perk_type)
{
	switch (perk_type) {
	case PerkType::AnimalMaturation:
	case PerkType::AnimalProfit:
	case PerkType::AnimalProfitOffline:
	case PerkType::PriceProduct:
	case PerkType::RewardCurrency: return "Icon_Perk_CurrencySoft";
	case PerkType::CandyBoxLevel:
	case PerkType::CandySpawnTime: return "Icon_Perk_Candy";
	case PerkType::EggChance:
	case PerkType::EggIncubationDuration:
	case PerkType::EggRarity:
	case PerkType::EggSpawnCooldown: return "Icon_Perk_Egg";
	case PerkType::LuckyEventAmount: return "Icon_Perk_LuckyEventAmount";
	case PerkType::LuckyEventDuration: return "Icon_Perk_LuckyEventDruation"; // as the atlas spells it
	default: return {};
	}
}

std::string SpriteHelper::get_sprite_name(SystemType system_type)
{
	if (system_type == SystemType::FortuneWheel) return "IconFortuneWheel";
	const bool is_shop = system_type == SystemType::Shop || system_type == SystemType::ShopLevelUp;
	return is_shop ? "IconShopColor" : "";
}

std::string SpriteHelper::get_sprite_name_currency_soft(double seconds)
{
	// Both limits are inclusive: exactly SECONDS_IN_HOURS_01 still gets the small icon, and
	// anything just above it the first large pack.
	if (seconds <= TimeHelper::SECONDS_IN_HOURS_01) return "IconCurrencySoftSmall";
	return seconds <= TimeHelper::SECONDS_IN_HOURS_04 ? "IconCurrencySoftPackLarge00"
	                                                  : "IconCurrencySoftPackLarge01";
}

std::string SpriteHelper::get_sprite_name_variant(AnimalType animal_type)
{
	// Hybrids are tested first, so a type that met both tests would get the hybrid icon.
	if (EnumHelper::is_hybrid(animal_type)) return "IconAnimalCategory_Hybrid";
	return EnumHelper::is_base_type(animal_type) ? "IconAnimal_Base" : "";
}

std::string SpriteHelper::get_sprite_name(Rarity rarity, std::string_view prefix, bool is_small,
                                          bool is_suffix_string)
{
	return get_sprite_name(is_small, prefix, get_suffix(rarity, is_suffix_string));
}

std::string SpriteHelper::get_sprite_name(TierType tier_type, std::string_view prefix, bool is_small,
                                          bool is_suffix_string)
{
	// Without this exit an invalid tier would still yield a name built from the prefix, and
	// callers could not tell that there is no icon.
	if (tier_type == TierType::Invalid) return {};
	return get_sprite_name(is_small, prefix, get_suffix(tier_type, is_suffix_string));
}

std::string SpriteHelper::get_sprite_name(bool is_small, std::string_view prefix, std::string_view suffix)
{
	std::string name(prefix);
	name += is_small ? "_Small_" : "_";
	name += suffix;
	// A prefix that ends in an underscore or a suffix that starts with one leaves a run of two or
	// three: "Icon_" and "_Rare" join to "Icon___Rare". Three are replaced first, because a single
	// pass over pairs would leave "__" of them.
	return StringHelper::replace(StringHelper::replace(std::move(name), "___", "_"), "__", "_");
}

std::string SpriteHelper::get_suffix(Rarity rarity, bool is_string)
{
	if (is_string) return std::string(engine::name_of(rarity));
	// Ranks count from 1, so rank 3 gives "03", while zero and below give an empty suffix. The
	// leading zero is a literal, so the number has two digits only for ranks up to 9.
	const int32_t rank = EnumHelper::to_int(rarity);
	return rank > 0 ? "0" + std::to_string(rank) : std::string();
}

std::string SpriteHelper::get_suffix(TierType tier_type, bool is_string)
{
	if (is_string) return std::string(engine::name_of(tier_type));
	// Unlike ranks, indexes count from 0: index 0 gives "00", and only a negative one gives an
	// empty suffix.
	const int32_t index = EnumHelper::get_index(tier_type);
	return index >= 0 ? "0" + std::to_string(index) : std::string();
}

} // namespace game
