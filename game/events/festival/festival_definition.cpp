#include "game/events/festival/festival_definition.h"

#include "game/text/list_texts.h"
#include "game/text/string_cache.h"
#include "game/util/collection_helper.h"

#include <algorithm>
#include <array>

namespace game {

static constexpr std::array RARITIES = {Rarity::Common, Rarity::Uncommon,  Rarity::Rare,
                                        Rarity::Epic,   Rarity::Legendary, Rarity::Mythic};
static constexpr std::array TIERS = {TierType::Wood,   TierType::Stone, TierType::Bronze,
                                     TierType::Silver, TierType::Gold,  TierType::Platinum};
static constexpr std::array EGGS = {EggType::Basic_01_02, EggType::Basic_01_03, EggType::Basic_01_05,
                                    EggType::Basic_02_05, EggType::Basic_03_05, EggType::Hybrid};

// Returns the amount at the key's position in `keys`.
template<class Keys, class Key>
static double amount_for(const std::vector<double>& amounts, const Keys& keys, Key key)
{
	const size_t index = size_t(std::ranges::find(keys, key) - keys.begin());
	return index < keys.size() && index < amounts.size() ? amounts[index] : FestivalDefinition::NO_AMOUNT;
}

std::string FestivalDefinition::get_save_key_prefix(game::FestivalType type)
{
	return std::string(CLASS_NAME) + "|" + EnumHelper::get_string(type);
}

std::string FestivalDefinition::DisplayName() const
{
	return StringCache::DISPLAY_NAMES_FESTIVAL_TYPE[m_festival_type];
}

std::string FestivalDefinition::get_loc_key(LocKeyType type) const
{
	switch (type) {
	case LocKeyType::Title: return m_loc_key_title;
	case LocKeyType::Mechanic: return m_loc_key_mechanic;
	case LocKeyType::CurrencyType: return m_loc_key_currency_festival;
	default: return {};
	}
}

Ptr<DecorationDefinition> FestivalDefinition::get_definition(DecorationType type) const
{
	if (type == DecorationType::Invalid) return nullptr;
	return CollectionHelper::find(m_decorations, [=](const Ptr<DecorationDefinition>& decoration) {
		return decoration && decoration->DecorationType() == type;
	});
}

// ---- Festival currency

double FestivalDefinition::get_currency_festival_per_animal(Rarity rarity) const
{
	return amount_for(m_currency_festival_per_animal, RARITIES, rarity);
}

double FestivalDefinition::get_currency_festival_per_animal_evolve(Rarity rarity) const
{
	return amount_for(m_currency_festival_per_animal_evolve, RARITIES, rarity);
}

double FestivalDefinition::get_currency_festival_per_animal_gacha(TierType tier_type) const
{
	return amount_for(m_currency_festival_per_animal_gacha, TIERS, tier_type);
}

double FestivalDefinition::get_currency_festival_per_candy(int32_t level_delta) const
{
	auto& table = m_currency_festival_per_candy_level_delta;
	if (!table) table = StringHelper::parse_dictionary<int32_t>(m_currency_festival_per_candy);
	const auto entry = table->find(level_delta);
	return entry == table->end() ? 0 : entry->second;
}

double FestivalDefinition::get_currency_festival_per_currency_premium(double amount) const
{
	return amount > 0 ? amount * m_currency_festival_per_currency_premium : 0;
}

double FestivalDefinition::get_currency_festival_per_egg_hatch(EggType egg_type) const
{
	return amount_for(m_currency_festival_per_egg_hatch, EGGS, egg_type);
}

double FestivalDefinition::get_currency_festival_per_fortune_wheel(bool is_jackpot) const
{
	const std::vector<double>& amounts = m_currency_festival_per_fortune_wheel;
	if (amounts.empty()) return 0;
	return is_jackpot ? amounts.back() : amounts.front();
}

double FestivalDefinition::get_currency_festival_per_merge_combo(int32_t length) const
{
	const std::vector<double>& amounts = m_currency_festival_per_merge_combo;
	if (amounts.empty()) return 0;
	return length < 0 ? NO_AMOUNT : amounts[std::min(size_t(length), amounts.size() - 1)];
}

double FestivalDefinition::get_currency_festival_per_reward_bundle(TierType tier_type) const
{
	return amount_for(m_currency_festival_per_reward_bundle, TIERS, tier_type);
}

} // namespace game
