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
// Returns true if both types are premium, both soft or both tokens. Any other type gives false, even when
// compared with itself.
bool is_same_category(CurrencyType a, CurrencyType b);
bool matches(CurrencyStatisticType a, CurrencyStatisticType b); // true if they share a flag

// For a premium type, returns the bucket that belongs to `source`.
CurrencyType get_currency_type(CurrencyType currency_type, CurrencySource source);

bool is_iap(CurrencySource source);
bool is_offerwall(CurrencySource source);
inline bool is_tapjoy(CurrencySource source) { return is_offerwall(source); }
bool is_video(CurrencySource source); // sources that feed the PremiumVideo bucket
bool is_incentivized(CurrencySource source);
bool is_product(CurrencySource source); // bought in the shop
bool is_reward(CurrencySource source);  // out of a reward bundle

} // namespace EnumHelper
} // namespace game
