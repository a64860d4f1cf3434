// Amounts of currency in words: "$1.5 mil", "+250 gems", "3 hours of cash".
#pragma once

#include "game/economy/wallet/currency_delta.h"

#include <optional>

namespace game {

enum class LineageType : int32_t;
enum class ProductType : int32_t;
enum class SubTier : int32_t;
enum class TierType : int32_t;

namespace StringHelper {

// A positive `sign` prefixes "+" and a negative one "-", for amounts above 0 only.
std::string build_string(CurrencyType currency_type, double quantity, int32_t sign, int32_t precision = 2,
                         bool trim_zeros = true);
std::string build_string(const std::optional<CurrencyDelta>& data, int32_t sign, int32_t precision = 2,
                         bool trim_zeros = true);
// Describes what a shop product grants; empty for products that are not currency.
std::string build_string(ProductType product_type, LineageType lineage_type,
                         const std::optional<CurrencyDelta>& data);
std::string build_string(TierType tier_type, SubTier sub_tier); // a league: "Silver 3"

// Joins a number that is already written to the currency's name: "250 gems".
std::string build_count(CurrencyType currency_type, double quantity, const std::string& number);
// The name as it stands inside a sentence: "gems", where build_plurality() gives "Gems".
std::string build_name_within_text(CurrencyType currency_type, double quantity = 5); // by default, of many
std::string build_plurality(CurrencyType currency_type, double quantity); // "Gem" for 1, else "Gems"
std::string build_bonus_string(CurrencyType currency_type, double quantity);
std::string build_currency_soft_time_span(double seconds); // e.g. "3 hours of cash"

std::string build_key(const std::string& key_base, LineageType lineage_type);

} // namespace StringHelper
} // namespace game
