/*
 * Builds tables of localized names in two steps: functions such as currency_keys() map enum values
 * to localization keys, then texts_of() or lower_texts_of() swaps each key for its text and fills
 * the gaps. cache() repeats this whenever the language changes. The festival's names also depend
 * on which festival is running, so their keys are kept in festival(), and read_festival() writes
 * their texts over the finished tables, both at the end of cache() and from cache_festival(). The
 * KEYS_ tables stop after the first step and are built once, at program start.
 */
#include "game/text/string_cache.h"

#include "engine/content/texts.h"
#include "engine/system/languages.h"
#include "engine/values/utf8.h"
#include "framework/runtime/numbers/random_helper.h"
#include "game/enums/animal_category.h"
#include "game/enums/animal_evolution_line.h"
#include "game/enums/animal_sort_type.h"
#include "game/enums/animal_type.h"
#include "game/enums/difficulty.h"
#include "game/enums/festival_type.h"
#include "game/enums/habitat_category.h"
#include "game/enums/habitat_type.h"
#include "game/enums/lineage_type.h"
#include "game/enums/lucky_event_type.h"
#include "game/enums/percentile.h"
#include "game/enums/product_type_iap.h"
#include "game/enums/rarity.h"
#include "game/enums/shop_category.h"
#include "game/enums/sub_tier.h"
#include "game/enums/tier_type.h"
#include "game/enums/video_event_type.h"
#include "game/rules/shop_rules.h"
#include "game/text/text_search.h"
#include "game/util/enum_helper.h"
#include "game/util/enum_list.h"

namespace game::StringCache {

using engine::Texts;

namespace {

// MacawBlueYellow becomes MACAW_BLUE_YELLOW.
std::string key_part(std::string_view name)
{
	// Each capital after the first character starts a new word, so a run of capitals is split too:
	// PremiumIAP would become PREMIUM_I_A_P. Digits get no underscore. Keys that don't follow this
	// pattern must be written out or corrected by the caller.
	std::string part;
	for (const char c : name) {
		if (c >= 'A' && c <= 'Z' && !part.empty()) part += '_';
		part += c;
	}
	return engine::to_upper(part);
}

template<class E> Names<E> keys_of(const std::string& prefix, const std::vector<E>& values)
{
	Names<E> keys;
	for (const E value : values) keys[value] = prefix + key_part(engine::name_of(value));
	return keys;
}

// Returns the keys of all members of the enumeration except Invalid and Global.
template<class E> Names<E> keys_of(const std::string& prefix)
{
	std::vector<E> values = EnumList::all<E>();
	std::erase_if(
	    values, [](E value) { return EnumHelper::is_invalid(value) || engine::name_of(value) == "Global"; });
	return keys_of(prefix, values);
}

// Gives members without an entry the text "NULL", so that a lookup shows a visible marker instead
// of a blank.
template<class E> Names<E> padded(Names<E> names)
{
	EnumHelper::pad_missing_enums(names, std::string(ERROR_NULL));
	return names;
}

template<class E> Names<E> read(Names<E> keys)
{
	for (auto& [value, text] : keys) text = Texts::get(text);
	return keys;
}
// Padding must come last: the other way round, "NULL" would be looked up as a localization key.
template<class E> Names<E> texts_of(Names<E> keys) { return padded(read(std::move(keys))); }
// Returns the texts in lower case and without their soft breaks, so that a search finds them.
template<class E> Names<E> lower_texts_of(Names<E> keys)
{
	Names<E> texts = EnumHelper::to_lower(read(std::move(keys)));
	for (auto& [value, text] : texts) text = engine::without_soft_breaks(std::move(text));
	return padded(std::move(texts));
}

// Earth is the only lineage with a text in these tables; the others read "NULL".
Names<LineageType> text_of_earth(const char* key)
{
	return texts_of<LineageType>({{LineageType::Earth, key}});
}

Names<AnimalCategory> animal_category_keys()
{
	Names<AnimalCategory> keys = keys_of<AnimalCategory>("DISPLAY_NAME_ANIMAL_CATEGORY_");
	// keys_of() leaves Invalid out, but here it gets a text of its own, the global name, while
	// Global itself stays without a key.
	keys[AnimalCategory::Invalid] = "DISPLAY_NAME_GLOBAL";
	return keys;
}

Names<AnimalType> animal_type_keys()
{
	Names<AnimalType> keys = keys_of<AnimalType>("DISPLAY_NAME_ANIMAL_TYPE_");
	// The key is spelled differently from the member, so it replaces the generated one.
	keys[AnimalType::HorseHagerman] = "DISPLAY_NAME_ANIMAL_TYPE_HORSE_HANGERMAN";
	// The entry stays in the map with an empty key, because padded() would give an erased one the
	// text "NULL".
	for (auto& [type, key] : keys)
		if (engine::name_of(type).starts_with('_')) key.clear(); // separators are shown as nothing
	return keys;
}

Names<CurrencyType> currency_keys(const std::string& prefix)
{
	using enum CurrencyType;
	// The four premium currencies share one name. Festival is absent, since its key changes with
	// the running festival; read_festival() fills it in.
	Names<CurrencyType> keys = {{EggPoint, "CURRENCY_EGG_POINT"},
	                            {HabitatPoint, "CURRENCY_HABITAT_POINT"},
	                            {Premium, "CURRENCY_PREMIUM"},
	                            {PremiumIAP, "CURRENCY_PREMIUM"},
	                            {PremiumTapjoy, "CURRENCY_PREMIUM"},
	                            {PremiumVideo, "CURRENCY_PREMIUM"},
	                            {RewardKey, "REWARD_KEY"},
	                            {Soft, "CURRENCY_SOFT"},
	                            {TokenFortuneWheel, "TOKEN_FORTUNE_WHEEL"},
	                            {TokenGachaBronze, "TOKEN_GACHA_BRONZE"},
	                            {TokenGachaGold, "TOKEN_GACHA_GOLD"},
	                            {TokenGachaSilver, "TOKEN_GACHA_SILVER"},
	                            {TokenProductCurrencySoft, "TOKEN_PRODUCT_CURRENCY_SOFT"},
	                            {TokenProfitBoost, "TOKEN_PROFIT_BOOST"},
	                            {TokenQuestRefresh, "TOKEN_QUEST_REFRESH"},
	                            {TokenQuestSkip, "TOKEN_QUEST_SKIP"},
	                            {Treat, "TREAT"},
	                            {VIP, "VIP"},
	                            {VIPTime, "VIP_TIME"},
	                            {XP, "XP"}};
	// One list serves singular and plural: Soft becomes DISPLAY_NAME_CURRENCY_SOFT or
	// DISPLAY_NAME_PLURAL_CURRENCY_SOFT.
	for (auto& [type, key] : keys) key.insert(0, prefix);
	return keys;
}

Names<HabitatCategory> habitat_category_keys()
{
	using enum HabitatCategory;
	return keys_of("DISPLAY_NAME_HABITAT_CATEGORY_",
	               std::vector{Desert, Forest, Grassland, Ice, Jungle, Mountain, Savannah, Tundra});
}

Names<HabitatType> habitat_type_keys()
{
	Names<HabitatType> keys = keys_of<HabitatType>("DISPLAY_NAME_HABITAT_TYPE_");
	keys[HabitatType::DesertAncient] = "DISPLAY_NAME_HABITAT_TYPE_DESERT_ANTIENT";
	keys[HabitatType::IceArctic] = "DISPLAY_NAME_HABITAT_TYPE_ICE_ARTIC";
	keys.erase(HabitatType::PortalToXYZ);
	return keys;
}

Names<ProductTypeIAP> product_iap_keys()
{
	std::vector<ProductTypeIAP> packs = EnumList::all<ProductTypeIAP>();
	// Products that aren't packs, and the fortune wheel pack, get no key and end up as "NULL".
	std::erase_if(packs, [](ProductTypeIAP type) {
		return !EnumHelper::is_product_iap_pack(type) || type == ProductTypeIAP::PackFortuneWheel;
	});
	return keys_of("DISPLAY_NAME_", packs);
}

Names<Rarity> rarity_keys(const std::string& prefix)
{
	using enum Rarity;
	// These keys end in a number, not in the member's name: Epic with DISPLAY_NAME_RARITY_ gives
	// DISPLAY_NAME_RARITY_04.
	return {{Common, prefix + "01"},
	        {Uncommon, prefix + "02"},
	        {Rare, prefix + "03"},
	        {Epic, prefix + "04"},
	        {Legendary, prefix + "05"}};
}

Names<ShopCategory> shop_category_keys()
{
	using enum ShopCategory;
	// Several sections share a heading: all three Random_01 entries lead to
	// DISPLAY_NAME_SHOP_CATEGORY_RANDOM_01, and both Animal entries use the text of RANDOM_00.
	Names<ShopCategory> keys = {{Animal_00, "RANDOM_00"},
	                            {Animal_01, "RANDOM_00"},
	                            {CurrencyPremium_00, "CURRENCY_PREMIUM"},
	                            {CurrencyPremium_01, "CURRENCY_PREMIUM"},
	                            {CurrencySoft_00, "CURRENCY_SOFT"},
	                            {CurrencySoft_01, "CURRENCY_SOFT"},
	                            {Offerwall, "OFFERWALL"},
	                            {Random_00_00, "RANDOM_00"},
	                            {Random_00_01, "RANDOM_00"},
	                            {Random_00_02, "RANDOM_00"},
	                            {Random_01_00, "RANDOM_01"},
	                            {Random_01_01, "RANDOM_01"},
	                            {Random_01_02, "RANDOM_01"},
	                            {RewardBundle, "REWARD_BUNDLE"},
	                            {Video, "VIDEO"}};
	for (auto& [category, key] : keys) key.insert(0, "DISPLAY_NAME_SHOP_CATEGORY_");
	return keys;
}

Names<TierType> tier_keys(const std::string& suffix)
{
	// The full member list goes through the two-argument keys_of(), which filters nothing, so
	// Invalid is erased by hand. Gold with the suffix _REWARD gives DISPLAY_NAME_GOLD_REWARD.
	Names<TierType> keys = keys_of("DISPLAY_NAME_", EnumList::all<TierType>());
	keys.erase(TierType::Invalid);
	for (auto& [type, key] : keys) key += suffix;
	return keys;
}

Names<TierType> profit_boost_keys(const std::string& prefix)
{
	using enum TierType;
	return keys_of(prefix, std::vector{Bronze, Silver, Gold, Platinum});
}

Names<SubTier> make_sub_tiers()
{
	Names<SubTier> names;
	// The enum counts from 0 and the names from 1, so SubTier(0) is "1" and SubTier(9) is "10".
	for (int32_t step = 0; step < 10; ++step) names[SubTier(step)] = std::to_string(step + 1);
	return names;
}

// The running festival and the keys of its names. The defaults apply until cache_festival() is
// first called.
struct Festival {
	FestivalType type = FestivalType::Invalid;
	std::string currency_key = "DISPLAY_NAME_CURRENCY_FESTIVAL_00", title_key = "TITLE_FESTIVALS";
};
// Holds keys instead of texts, so the festival survives a change of language and cache() can read
// its names anew.
Festival& festival()
{
	static Festival current;
	return current;
}

std::string festival_plural_key()
{
	// DISPLAY_NAME_CURRENCY_FESTIVAL_00 becomes DISPLAY_NAME_PLURAL_CURRENCY_FESTIVAL_00. A key
	// without DISPLAY_NAME_ comes back unchanged, so plural and singular are then the same.
	return StringHelper::replace(festival().currency_key, "DISPLAY_NAME_", "DISPLAY_NAME_PLURAL_");
}

// Overwrites single entries, so within cache() it must run after the tables are assigned; a later
// assignment would discard these texts.
void read_festival()
{
	const auto& [type, currency_key, title_key] = festival();
	DISPLAY_NAMES_CURRENCY_TYPE[CurrencyType::Festival] = Texts::get(currency_key);
	DISPLAY_NAMES_CURRENCY_TYPE_PLURAL[CurrencyType::Festival] = Texts::get(festival_plural_key());
	// An earlier festival keeps its title here until cache() next rebuilds the table. With
	// Invalid, the title replaces the text that cache() read for that value.
	DISPLAY_NAMES_FESTIVAL_TYPE[type] = Texts::get(title_key);
}

} // namespace

Names<SubTier> DISPLAY_NAMES_SUB_TIER = make_sub_tiers();
Names<CurrencyType> KEYS_AGREEMENT_CURRENCY =
    padded<CurrencyType>({{CurrencyType::RewardKey, "SOCIAL_AGREEMENT_REWARD_KEY"}});
Names<CurrencyType> KEYS_REQUEST_CURRENCY =
    padded<CurrencyType>({{CurrencyType::RewardKey, "SOCIAL_REQUEST_REWARD_KEY"}});
Names<LineageType> KEYS_DESCRIPTION_LOCKED_ANIMAL =
    padded<LineageType>({{LineageType::Earth, "DESCRIPTION_LOCKED_ANIMAL_EARTH"}});
Names<Percentile> KEYS_DISPLAY_NAME_PERCENTILE = padded(keys_of<Percentile>("DISPLAY_NAME_PERCENTILE_"));
Names<ProductTypeIAP> KEYS_DISPLAY_NAME_PRODUCT_IAP = padded(product_iap_keys());
Names<Rarity> KEYS_DISPLAY_NAME_RARITY = padded(rarity_keys("DISPLAY_NAME_RARITY_"));

const std::string* find_counted_name(CurrencyType type, double quantity)
{
	static const Names<CurrencyType> KEYS = currency_keys("DISPLAY_NAME_PLURAL_");
	const std::string form = "." + engine::player_plural_form(quantity);
	// KEYS has no entry for Festival, and the festival can change between calls, so this key is
	// built each time.
	if (type == CurrencyType::Festival) return Texts::find_translated(festival_plural_key() + form);
	const auto key = KEYS.find(type);
	// For Soft and the form "few" the key is DISPLAY_NAME_PLURAL_CURRENCY_SOFT.few.
	return key != KEYS.end() ? Texts::find_translated(key->second + form) : nullptr;
}

// The tables are assigned as a whole, so references and pointers to names obtained earlier must
// not be used after this call.
void cache()
{
	DISPLAY_NAMES_ANIMAL_CATEGORY = texts_of(animal_category_keys());
	DISPLAY_NAMES_ANIMAL_CATEGORY_LOWER = lower_texts_of(animal_category_keys());
	DISPLAY_NAMES_ANIMAL_EVOLUTION_LINE =
	    texts_of(keys_of<AnimalEvolutionLine>("DISPLAY_NAME_ANIMAL_EVOLUTION_LINE_"));
	DISPLAY_NAMES_ANIMAL_SORT_TYPE = texts_of(keys_of<AnimalSortType>("DISPLAY_NAME_SORT_TYPE_"));
	DISPLAY_NAMES_ANIMAL_TYPE = texts_of(animal_type_keys());
	DISPLAY_NAMES_ANIMAL_TYPE_LOWER = lower_texts_of(animal_type_keys());
	DISPLAY_NAMES_CURRENCY_TYPE = texts_of(currency_keys("DISPLAY_NAME_"));
	DISPLAY_NAMES_CURRENCY_TYPE_PLURAL = texts_of(currency_keys("DISPLAY_NAME_PLURAL_"));
	DISPLAY_NAMES_DIFFICULTY = texts_of(keys_of<Difficulty>("DISPLAY_NAME_DIFFICULTY_"));
	const Names<FestivalType> festival_keys = {{FestivalType::Invalid, "DISPLAY_NAME_FESTIVAL_TYPE_INVALID"}};
	DISPLAY_NAMES_FESTIVAL_TYPE = texts_of(festival_keys);
	DISPLAY_NAMES_FESTIVAL_TYPE_LOWER = lower_texts_of(festival_keys);
	DISPLAY_NAMES_HABITAT_CATEGORY = texts_of(habitat_category_keys());
	DISPLAY_NAMES_HABITAT_TYPE = texts_of(habitat_type_keys());
	DISPLAY_NAMES_LUCKY_EVENT_TYPE = texts_of(keys_of<LuckyEventType>("DISPLAY_NAME_LUCKY_EVENT_TYPE_"));
	DISPLAY_NAMES_RARITY = texts_of(rarity_keys("DISPLAY_NAME_RARITY_"));
	DISPLAY_NAMES_RARITY_FLAVOR = texts_of(rarity_keys("DISPLAY_NAME_RARITY_FLAVOR_"));
	DISPLAY_NAMES_SHOP_CATEGORY = texts_of(shop_category_keys());
	DISPLAY_NAMES_TIER_TYPE = texts_of(tier_keys(""));
	DISPLAY_NAMES_TIER_TYPE_REWARD = texts_of(tier_keys("_REWARD"));
	DISPLAY_NAMES_PROFIT_BOOST_BONUS = texts_of(profit_boost_keys("DISPLAY_NAME_PROFIT_BOOST_"));
	TITLE_PROFIT_BOOST_BONUS = texts_of(profit_boost_keys("TITLE_PROFIT_BOOST_"));
	// Invalid selects the title without a tier. This must follow the assignment above, which would
	// otherwise overwrite it.
	TITLE_PROFIT_BOOST_BONUS[TierType::Invalid] = Texts::get("TITLE_PROFIT_BOOST");
	DISPLAY_NAMES_VIDEO_EVENT = texts_of(keys_of<VideoEventType>("DISPLAY_NAME_VIDEO_EVENT_"));

	DISPLAY_NAMES_LINEAGE_TYPE = text_of_earth("DISPLAY_NAME_LINEAGE_TYPE_EARTH");
	DESCRIPTIONS_ANIMAL_GACHA = text_of_earth("DESCRIPTION_ANIMALS_GACHA_SPIN_EARTH");
	LABEL_VIEW_ANIMALS = text_of_earth("LABEL_VIEW_ANIMALS_EARTH");
	PHRASE_ACTIVE_LINEAGE = text_of_earth("PHRASE_ACTIVE_LINEAGE_EARTH");
	PHRASE_ANIMALS_TYPE = text_of_earth("PHRASE_ANIMALS_TYPE_EARTH");
	PHRASE_PROFIT_MULTIPLIER = text_of_earth("PHRASE_PROFITS_MULTIPLIER_EARTH");
	TITLE_ANIMAL_GACHA = text_of_earth("LABEL_GET_NEW_ANIMALS_EARTH");
	TITLE_EQUIPPED_ON_LINEAGE = text_of_earth("TITLE_EQUIPPED_ON_LINEAGE_EARTH");

	DISPLAY_NAME_TOURNAMENT_LOWER = engine::to_player_lower(Texts::get("LABEL_TOURNAMENT"));
	s_loading_text = {Texts::get("LOADING_TEXT_00"), Texts::get("LOADING_TEXT_01"),
	                  Texts::get("LOADING_TEXT_02")};
	read_festival();
	// Set last, so IsCached() first turns true once all names are in place; it stays true during
	// later reloads.
	s_is_cached = true;
}

void cache_festival(FestivalType type, const std::string& currency_key, const std::string& title_key)
{
	// The keys are stored first because read_festival() takes them from there, and so does the
	// next cache().
	festival() = {type, currency_key, title_key};
	read_festival();
}

std::string get_loading_screen_string()
{
	static int32_t last = -1;
	if (s_loading_text.empty()) return {};
	const auto count = int32_t(s_loading_text.size());
	int32_t index = 0;
	// Draws again until the index differs from the last one: after index 1 of three, only 0 or 2
	// ends the loop. With a single text no other index exists and the loop would never end, hence
	// the check on the count.
	if (count > 1) do
			index = hadrix::RandomHelper::random(0, count);
		while (index == last);
	last = index;
	return s_loading_text[size_t(index)];
}

} // namespace game::StringCache
