// What kinds of currency there are, and which grants count as bought, earned or watched.
#pragma once

#include <cstdint>

namespace game {

enum class CurrencySource : int32_t;
enum class CurrencyStatisticType : int32_t;
enum class CurrencyType : int32_t;

namespace EnumHelper {

bool is_currency_premium(CurrencyType currency_type); // any of its four buckets
bool is_currency_soft(CurrencyType currency_type);
bool is_token(CurrencyType currency_type);
bool is_token_gacha(CurrencyType currency_type);
bool is_quest(CurrencyType currency_type);
// Whether one counter shows both: premium, soft or tokens. Other types share none, not even with themselves.
bool is_same_category(CurrencyType a, CurrencyType b);
bool matches(CurrencyStatisticType a, CurrencyStatisticType b); // they share a figure

// Premium currency goes into the bucket of its source.
CurrencyType get_currency_type(CurrencyType currency_type, CurrencySource source);

bool is_iap(CurrencySource source);
bool is_offerwall(CurrencySource source);
inline bool is_tapjoy(CurrencySource source) { return is_offerwall(source); }
bool is_video(CurrencySource source); // those whose premium currency counts as watched
bool is_incentivized(CurrencySource source);
bool is_product(CurrencySource source); // bought in the shop
bool is_reward(CurrencySource source);  // out of a reward bundle

} // namespace EnumHelper
} // namespace game
