/*
 * Turns currency types, amounts and time spans into display text. build_string() decides whether
 * an amount gets a sign, a dollar mark or a name; named amounts go through build_count(), which
 * looks for a counted name in StringCache and falls back to build_plurality(). The shop text
 * builds on the same functions and picks its text key by lineage.
 */
#include "game/economy/wallet/currency_texts.h"

#include "engine/content/texts.h"
#include "engine/values/format.h"
#include "game/enums/lineage_type.h"
#include "game/enums/product_type.h"
#include "game/enums/sub_tier.h"
#include "game/enums/tier_type.h"
#include "game/text/number_texts.h"
#include "game/text/string_cache.h"
#include "game/util/time_helper.h"

#include <cmath>

namespace game::StringHelper {

using engine::Texts;

std::string build_string(CurrencyType currency_type, double quantity, int32_t sign, int32_t precision,
                         bool trim_zeros)
{
	using enum CurrencyType;
	if (currency_type == Soft && sign == 0) return "$" + to_string(quantity, precision, trim_zeros);
	if (currency_type == Soft || currency_type == EggPoint || currency_type == HabitatPoint)
		return build_string(quantity, sign, "$", precision, trim_zeros);
	return build_count(currency_type, quantity, build_string(quantity, sign, "", precision, trim_zeros));
}

std::string build_count(CurrencyType currency_type, double quantity, const std::string& number)
{
	const std::string* const name = StringCache::find_counted_name(currency_type, quantity);
	// Without a counted name, the number precedes the plain name, which is singular only for
	// exactly 1; 0 and 0.5 take the plural.
	if (!name) return number + " " + build_plurality(currency_type, quantity == 1 ? 1 : 2);
	// A name may contain {0} to place the number itself; otherwise the number goes in front.
	return name->find("{0}") == name->npos ? number + " " + *name : engine::format(*name, number);
}

std::string build_name_within_text(CurrencyType currency_type, double quantity)
{
	const std::string* const name = StringCache::find_counted_name(currency_type, quantity);
	// A name with {0} cannot stand without a number, so the plain name replaces it.
	return name && name->find("{0}") == name->npos ? *name : build_plurality(currency_type, quantity);
}

std::string build_string(const std::optional<CurrencyDelta>& data, int32_t sign, int32_t precision,
                         bool trim_zeros)
{
	if (!data) return StringCache::ERROR_TODO;
	return build_string(data->CurrencyType(), data->Amount(), sign, precision, trim_zeros);
}

std::string build_string(ProductType product_type, LineageType lineage_type,
                         const std::optional<CurrencyDelta>& data)
{
	const std::string amount = build_string(data, /*sign=*/0);
	if (product_type == ProductType::CurrencySoft) return amount;
	if (product_type != ProductType::ProfitMultiplier) return {};
	return Texts::format(build_key("DESCRIPTION_PRODUCT_SHOP_PROFIT_MULTIPLIER", lineage_type), {amount});
}

std::string build_string(TierType tier_type, SubTier sub_tier)
{
	return StringCache::DISPLAY_NAMES_TIER_TYPE[tier_type] + " " +
	       StringCache::DISPLAY_NAMES_SUB_TIER[sub_tier];
}

std::string build_plurality(CurrencyType currency_type, double quantity)
{
	// A quantity of -1 counts as singular too. A type without a name gives an empty string.
	const auto& names = std::abs(quantity) == 1 ? StringCache::DISPLAY_NAMES_CURRENCY_TYPE
	                                            : StringCache::DISPLAY_NAMES_CURRENCY_TYPE_PLURAL;
	const auto name = names.find(currency_type);
	return name != names.end() ? name->second : std::string();
}

std::string build_bonus_string(CurrencyType currency_type, double quantity)
{
	return "[12ff00]+ " + to_string(quantity) + " Bonus " + build_plurality(currency_type, quantity);
}

std::string build_currency_soft_time_span(double seconds)
{
	// 90 minutes becomes 2 hours, 30 hours becomes 1 day and 50 hours becomes 3 days: parts round
	// up, except between 24 and 48 hours.
	const double hours = seconds / TimeHelper::SECONDS_IN_HOURS_01;
	if (hours <= 1) return Texts::format("PHRASE_X_HOURS_CASH_SINGULAR", {1});
	if (hours < 24) return Texts::format("PHRASE_X_HOURS_CASH_PLURAL", {std::ceil(hours)});
	if (hours < 48) return Texts::format("PHRASE_X_DAYS_CASH_SINGULAR", {1});
	return Texts::format("PHRASE_X_DAYS_CASH_PLURAL", {std::ceil(hours / 24)});
}

std::string build_key(const std::string& key_base, LineageType lineage_type)
{
	// Earth uses its own variant of the text; the other lineages share the base key.
	return lineage_type == LineageType::Earth ? key_base + "_EARTH" : key_base;
}

} // namespace game::StringHelper
