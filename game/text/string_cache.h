// Localized names of the game's enum values, e.g. StringCache::DISPLAY_NAMES_RARITY[rarity]. Values without a
// name map to "NULL".
#pragma once

#include <map>
#include <string>
#include <vector>

namespace game {

enum class AnimalCategory : int32_t;
enum class AnimalEvolutionLine : int32_t;
enum class AnimalSortType : int32_t;
enum class AnimalType : int32_t;
enum class CurrencyType : int32_t;
enum class Difficulty : int32_t;
enum class FestivalType : int32_t;
enum class HabitatCategory : int32_t;
enum class HabitatType : int32_t;
enum class LineageType : int32_t;
enum class LuckyEventType : int32_t;
enum class Percentile : int32_t;
enum class ProductTypeIAP : int32_t;
enum class Rarity : int32_t;
enum class ShopCategory : int32_t;
enum class SubTier : int32_t;
enum class TierType : int32_t;
enum class VideoEventType : int32_t;

namespace StringCache {

inline constexpr const char* ERROR_NULL = "NULL";
inline constexpr const char* ERROR_TODO = "TODO";
inline constexpr const char* ERROR_TODO_FORMAT = "TODO: {0}";
inline constexpr const char* ERROR_TODO_PREFIX = "TODO: ";
inline constexpr const char* DEBUG_TITLE_TAPJOY_OFFERWALL = "Tapjoy Offerwall";
inline constexpr const char* DEBUG_TITLE_IRON_SOURCE_OFFERWALL = "IronSource Offerwall";
inline constexpr const char* DEBUG_TITLE_VIDEO_AD = "Video Ad";
inline constexpr const char* DEBUG_TITLE_OFFER_LOOP_SUPPRESSED = "Offer Loop Suppressed";
inline constexpr const char* DEBUG_DESCRIPTION_NETWORK_CONNECTED = "Connected to Internet";
inline constexpr const char* DEBUG_DESCRIPTION_NETWORK_LOST = "Lost Internet Connection";
inline constexpr const char* DEBUG_DESCRIPTION_OFFERWALL = "Did you complete\nan offer?";
inline constexpr const char* DEBUG_DESCRIPTION_VIDEO_AD = "Did you watch\nthe video ad?";

template<class E> using Names = std::map<E, std::string>;

inline Names<AnimalCategory> DISPLAY_NAMES_ANIMAL_CATEGORY;
inline Names<AnimalCategory> DISPLAY_NAMES_ANIMAL_CATEGORY_LOWER;
inline Names<AnimalEvolutionLine> DISPLAY_NAMES_ANIMAL_EVOLUTION_LINE;
inline Names<AnimalSortType> DISPLAY_NAMES_ANIMAL_SORT_TYPE;
inline Names<AnimalType> DISPLAY_NAMES_ANIMAL_TYPE;
inline Names<AnimalType> DISPLAY_NAMES_ANIMAL_TYPE_LOWER;
inline Names<CurrencyType> DISPLAY_NAMES_CURRENCY_TYPE;
inline Names<CurrencyType> DISPLAY_NAMES_CURRENCY_TYPE_PLURAL;
inline Names<Difficulty> DISPLAY_NAMES_DIFFICULTY;
// cache_festival() updates the running festival's name only in the first table, not in the lowercase one.
inline Names<FestivalType> DISPLAY_NAMES_FESTIVAL_TYPE;
inline Names<FestivalType> DISPLAY_NAMES_FESTIVAL_TYPE_LOWER;
inline Names<HabitatCategory> DISPLAY_NAMES_HABITAT_CATEGORY;
inline Names<HabitatType> DISPLAY_NAMES_HABITAT_TYPE;
inline Names<LuckyEventType> DISPLAY_NAMES_LUCKY_EVENT_TYPE;
inline Names<Rarity> DISPLAY_NAMES_RARITY;
inline Names<Rarity> DISPLAY_NAMES_RARITY_FLAVOR;
inline Names<ShopCategory> DISPLAY_NAMES_SHOP_CATEGORY;
inline Names<TierType> DISPLAY_NAMES_TIER_TYPE;
inline Names<TierType> DISPLAY_NAMES_TIER_TYPE_REWARD;
inline Names<TierType> DISPLAY_NAMES_PROFIT_BOOST_BONUS;
inline Names<TierType> TITLE_PROFIT_BOOST_BONUS;
inline Names<VideoEventType> DISPLAY_NAMES_VIDEO_EVENT;
inline Names<LineageType> DISPLAY_NAMES_LINEAGE_TYPE;
inline Names<LineageType> DESCRIPTIONS_ANIMAL_GACHA;
inline Names<LineageType> LABEL_VIEW_ANIMALS;
inline Names<LineageType> PHRASE_ACTIVE_LINEAGE;
inline Names<LineageType> PHRASE_ANIMALS_TYPE;
inline Names<LineageType> PHRASE_PROFIT_MULTIPLIER;
inline Names<LineageType> TITLE_ANIMAL_GACHA;
inline Names<LineageType> TITLE_EQUIPPED_ON_LINEAGE;
inline std::string DISPLAY_NAME_TOURNAMENT_LOWER;

extern Names<SubTier> DISPLAY_NAMES_SUB_TIER; // "1" to "10", the same in every language

// Keys of texts that take an argument or are shown rarely.
extern Names<CurrencyType> KEYS_AGREEMENT_CURRENCY;
extern Names<CurrencyType> KEYS_REQUEST_CURRENCY;
extern Names<LineageType> KEYS_DESCRIPTION_LOCKED_ANIMAL;
extern Names<Percentile> KEYS_DISPLAY_NAME_PERCENTILE;
extern Names<ProductTypeIAP> KEYS_DISPLAY_NAME_PRODUCT_IAP;
extern Names<Rarity> KEYS_DISPLAY_NAME_RARITY;

inline bool s_is_cached = false;
inline bool IsCached() { return s_is_cached; }
// Returns the currency's name as it stands after that quantity, or null if the language has no text for it.
// The key of such a text is the plural's, followed by ".one", ".few", ".many" or ".other". A text with "{0}"
// has the number there, as in "{0}颗宝石"; the others follow the number.
const std::string* find_counted_name(CurrencyType type, double quantity);
void cache(); // reloads all names; called when the language is first set or changes
// Call when a festival starts, with the localization keys of its currency and title, or with Invalid if no
// festival is running.
void cache_festival(FestivalType type, const std::string& currency_key, const std::string& title_key);

inline std::vector<std::string> s_loading_text;
std::string get_loading_screen_string(); // a hint, never the same twice in a row

// The name of a class, as saves and statistics know it.
template<class T> std::string get_string() { return std::string(T::CLASS_NAME); }

} // namespace StringCache
} // namespace game
