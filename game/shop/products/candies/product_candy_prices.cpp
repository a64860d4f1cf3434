// The price of each candy level, and the purchase counters that raise it.
#include "engine/values/format.h"
#include "framework/services/variables/ab_variables.h"
#include "game/animals/habitats/lineage_manager.h"
#include "game/board/candy_manager.h"
#include "game/economy/player/player_manager.h"
#include "game/economy/profit/profit_manager.h"
#include "game/economy/wallet/currency_manager.h"
#include "game/enums/currency_source.h"
#include "game/shop/products/candies/product_candy.h"
#include "game/text/list_texts.h"
#include "game/text/number_texts.h"

#include <cmath>

namespace game {

using hadrix::ABVariables;

// The remote tables are parsed once; later changes of their variables have no effect.
static std::vector<double> s_currency_premium_prices; // index 0 is the level above the player's highest
// Keyed by candy level. A level without a positive entry uses the base price of its definition.
static std::map<int32_t, double> s_currency_soft_price_base;

// Each ProductCandy::setup() calls this, but only the first call parses. Until then both tables
// are empty: no level has a gem price, and the base prices come from the definitions.
void ProductCandy::setup_dictionaries()
{
	static bool s_is_set_up = false;
	if (std::exchange(s_is_set_up, true)) return;
	s_currency_soft_price_base =
	    StringHelper::parse_dictionary<int32_t>(ABVariables::PRODUCT_CANDY_CURRENCY_SOFT_PRICE_BASE.Value());
	s_currency_premium_prices =
	    StringHelper::parse_doubles(ABVariables::PRODUCT_CANDY_CURRENCY_PREMIUM_PRICES.Value());
}

// ---- Prices

double ProductCandy::calculate_price_amount(const Ptr<CandyDefinition>& definition, CurrencyType type,
                                            int32_t num_candy, bool* is_affected_by_perk)
{
	// Cleared first, because the paths for gems and for other types never touch the flag.
	if (is_affected_by_perk) *is_affected_by_perk = false;
	if (type == CurrencyType::Soft)
		return calculate_price_amount_soft(definition, num_candy, is_affected_by_perk);
	return type == CurrencyType::Premium && definition ? calculate_price_amount_premium(definition->Level())
	                                                   : 0;
}

// Adds up the candies one at a time, as each has a higher exponent than the one before, and rounds
// up only once, after the perk. With a base of 100, a coefficient of 1.5 and 2 earlier coin
// purchases, two candies cost 225 + 337.5 = 562.5, which becomes 563 if no perk changes the sum.
double ProductCandy::calculate_price_amount_soft(const Ptr<CandyDefinition>& definition, int32_t num_candy,
                                                 bool* is_affected_by_perk)
{
	if (!definition) return 0;
	const double base = get_price_base(*definition);
	const double coefficient = get_price_coefficient_soft(*definition);
	const double num_bought = get_num_purchases(definition, CurrencyType::Soft);
	double sum = 0;
	for (int32_t i = 0; i < num_candy; ++i) sum += base * std::pow(coefficient, num_bought + i);
	return std::ceil(apply_perk(sum, game::ProductType::Candy, is_affected_by_perk));
}

// The table moves with the player's progress. At a highest level of 10, level 11 reads entry 0 and
// level 12 reads entry 1. Levels up to 10 and levels beyond the table return -1, which means no
// price.
double ProductCandy::calculate_price_amount_premium(int32_t level)
{
	const int64_t index = int64_t(level) - PlayerManager::get_candy_level_max() - 1;
	if (index < 0 || index >= std::ssize(s_currency_premium_prices)) return -1;
	return s_currency_premium_prices[size_t(index)];
}

CurrencyDelta ProductCandy::get_price(const Ptr<CandyDefinition>& definition, CurrencyType type,
                                      int32_t num_candy, bool* is_affected_by_perk)
{
	const double amount = calculate_price_amount(definition, type, num_candy, is_affected_by_perk);
	// A NaN amount fails this comparison as well and gives an invalid price.
	return amount > 0 ? CurrencyDelta(type, amount, game::CurrencySource::ProductCandy)
	                  : CurrencyDelta::INVALID;
}

double ProductCandy::get_price_base(const CandyDefinition& definition)
{
	const auto entry = s_currency_soft_price_base.find(definition.Level());
	const bool is_overridden = entry != s_currency_soft_price_base.end() && entry->second > 0;
	return is_overridden ? entry->second : definition.PriceCurrencySoftBase();
}

double ProductCandy::get_price_coefficient_soft(int32_t level)
{
	static const std::map<int32_t, double> s_coefficients = StringHelper::parse_dictionary<int32_t>(
	    ABVariables::PRODUCT_CANDY_CURRENCY_SOFT_PRICE_COEFFICIENT.Value());
	const auto entry = s_coefficients.find(level);
	// A negative entry becomes 0 and so counts as no override.
	return entry != s_coefficients.end() ? std::max(0.0, entry->second) : 0;
}

// Returns the larger of the fixed and the dynamic coefficient, so the dynamic one can raise a
// price but never lower it. A remote override is written into the definition and therefore
// replaces its fixed coefficient from then on.
double ProductCandy::get_price_coefficient_soft(CandyDefinition& definition)
{
	if (const double remote = get_price_coefficient_soft(definition.Level()); remote > 0)
		definition.set_PriceCurrencySoftCoefficient(remote);
	if (PlayerManager::Level() < ABVariables::PRODUCT_CANDY_DYNAMIC_PLAYER_LEVEL_REQUIREMENT)
		return definition.PriceCurrencySoftCoefficient();
	// A dynamic coefficient of 0 is taken as not yet calculated. The call goes through all levels,
	// not just this one.
	if (definition.PriceCurrencySoftCoefficientDynamic() == 0) calculate_price_coefficient_soft();
	return std::max(definition.PriceCurrencySoftCoefficient(),
	                definition.PriceCurrencySoftCoefficientDynamic());
}

// Chooses each coefficient so that the price reaches the player's balance after the purchases expected of a
// session. More are expected after a long absence, and of low levels.
void ProductCandy::calculate_price_coefficient_soft()
{
	const double budget = CurrencyManager::get_amount(CurrencyType::Soft) *
	                      ABVariables::PRODUCT_CANDY_DYNAMIC_PRICE_RATIO.Value();
	// The minimum of one second keeps the absence from reducing the expected purchases to 0.
	const double seconds_offline =
	    std::max(1.0, ProfitManager::get_offline_seconds(LineageManager::ActiveLineageType()));
	const double absence = seconds_offline / ABVariables::PRODUCT_CANDY_DYNAMIC_SECONDS_IDLE.Value();
	const double num_per_session = ABVariables::PRODUCT_CANDY_DYNAMIC_NUM_SESSION_PURCHASES.Value();

	for (int32_t level = 0; level < CandyManager::NumCandyDefinitions(); ++level) {
		const Ptr<CandyDefinition> definition = CandyManager::get_definition(level);
		if (!definition) continue;
		// The expected number doubles with each level below the player's highest. With an absence
		// of 2, 5 purchases per session and 3 already made, the highest level expects 2 * 8 = 16
		// purchases, and the level three below it expects 16 * 8 = 128.
		const double num_expected = absence *
		                            (num_per_session + get_num_purchases(definition, CurrencyType::Soft)) *
		                            std::exp2(PlayerManager::get_candy_level_max() - definition->Level());
		// A short absence sets the coefficient to 1, so any higher fixed coefficient applies.
		// Otherwise it is a root of budget over base: with a budget of 1600, a base of 100 and 4
		// expected purchases it is 2, since 100 * 2^4 = 1600. If no purchases are expected, the
		// previous value stays.
		if (seconds_offline < ABVariables::PRODUCT_CANDY_DYNAMIC_SECONDS_OFFLINE_THRESHOLD.Value())
			definition->set_PriceCurrencySoftCoefficientDynamic(1);
		else if (num_expected > 0)
			definition->set_PriceCurrencySoftCoefficientDynamic(
			    std::pow(budget / definition->PriceCurrencySoftBase(), 1 / num_expected));
	}
}

bool ProductCandy::is_available(const Ptr<CandyDefinition>& definition, CurrencyType type)
{
	return definition && is_available(definition->Level(), type);
}

// Coins buy levels up to the player's highest, and gems only levels above it that have a price in
// the table, so no level is on sale for both at once.
bool ProductCandy::is_available(int32_t level, CurrencyType type)
{
	if (type == CurrencyType::Soft) return level <= PlayerManager::get_candy_level_max();
	return type == CurrencyType::Premium &&
	       PlayerManager::Level() >= ABVariables::PRODUCT_CANDY_PLAYER_LEVEL_REQUIREMENT &&
	       calculate_price_amount_premium(level) > 0;
}

// ---- Purchase counters

std::string ProductCandy::get_save_key_num_purchases(int32_t level, CurrencyType type)
{
	// With 12 candy definitions, levels 1 to 10 have a counter.
	if (level < 1 || level >= CandyManager::NumCandyDefinitions() - 1) return {};
	if (type != CurrencyType::Soft && type != CurrencyType::Premium) return {};
	return engine::format(type == CurrencyType::Soft ? SAVE_KEY_NUM_PURCHASES_SOFT
	                                                 : SAVE_KEY_NUM_PURCHASES_PREMIUM,
	                      EnumHelper::get_string(game::ProductType::Candy) + StringHelper::to_metric(level));
}

int32_t ProductCandy::get_num_purchases(int32_t level, CurrencyType type)
{
	constexpr int32_t LIMIT = INT32_MAX / 4; // keeps sums of damaged counters in range
	// A negative saved value counts as 0. Two counters at the limit add up to about half of
	// INT32_MAX, so the total over both currencies cannot overflow.
	return std::clamp(SaveSystem::get_int(get_save_key_num_purchases(level, type)), 0, LIMIT);
}

int32_t ProductCandy::get_num_purchases(const Ptr<CandyDefinition>& definition, CurrencyType type)
{
	return definition ? get_num_purchases(definition->Level(), type) : 0;
}

int32_t ProductCandy::get_num_purchases(int32_t level)
{
	return get_num_purchases(level, CurrencyType::Premium) + get_num_purchases(level, CurrencyType::Soft);
}

void ProductCandy::increment_num_purchases(const Ptr<CandyDefinition>& definition, CurrencyType type)
{
	if (!definition) return;
	// The old count is read through the clamp, so a damaged value is also repaired here: -5 is
	// read as 0 and saved as 1.
	SaveSystem::set_int(get_save_key_num_purchases(definition->Level(), type),
	                    get_num_purchases(definition, type) + 1);
}

} // namespace game
