/*
 * Holds the wallet's balances in one static map, filled by setup(), and routes reads, checks,
 * gains and removals through it. get() is the gate: when it returns null, reads give 0 and changes
 * do nothing. Before remove_amount() takes anything, the balance is compared with the statistics;
 * if they disagree, the removal fails. Premium types are summed over their buckets when read, and
 * removing or setting them takes a separate path. Call setup() first, since the map is empty until
 * then.
 */
#include "game/economy/wallet/currency_manager.h"

#include "engine/core/log.h"
#include "game/economy/statistics/statistics.h"
#include "game/economy/wallet/currency.h"
#include "game/enums/currency_source.h"
#include "game/enums/feature_state.h"
#include "game/events/festival/festival_manager.h"
#include "game/rules/currency_rules.h"
#include "game/util/enum_list.h"

#include <cmath>

namespace game {

static std::map<CurrencyType, std::shared_ptr<Currency>> s_currency;

// Reports and ignores a definition without a type, because no code could read its balance.
static void add_currency(const std::shared_ptr<CurrencyDefinition>& definition)
{
	if (definition && definition->CurrencyType() != CurrencyType::Invalid)
		s_currency[definition->CurrencyType()] = Currency::create(definition);
	else
		engine::log_error("CurrencyManager: a currency is defined without its type");
}

void CurrencyManager::setup()
{
	add_listeners();
	s_currency.clear();
	if (const CurrencyManager* const data = Data())
		for (const auto& definition : data->m_definitions_currency) add_currency(definition);
	load_currency_premium_history();
	setup_currency_boxes();
	// Started last, because the poll takes the premium balance as its baseline, and that reads 0
	// until the definitions are added.
	start_coroutine(poll_currency_premium(), s_coroutine_poll);
}

void CurrencyManager::on_stop_all_coroutines()
{
	ManagerSingleton::on_stop_all_coroutines();
	s_coroutine_poll.stop();
	s_wait_to_destroy_currency_boxes.stop();
}

// ---- Reading

Currency* CurrencyManager::get(CurrencyType type)
{
	if (type == CurrencyType::Invalid || type == CurrencyType::Global) return nullptr;
	const auto at = s_currency.find(type);
	// A currency whose maximum is 0 is treated like one without a definition: it reads as 0 and
	// cannot be added or spent.
	return at != s_currency.end() && at->second->AmountMax() > 0 ? at->second.get() : nullptr;
}

bool CurrencyManager::is_valid(CurrencyType type) { return get(type) != nullptr; }

double CurrencyManager::get_amount(CurrencyType type)
{
	if (EnumHelper::is_currency_premium(type)) return get_amount_currency_premium();
	return get_amount_for_metrics(type);
}

double CurrencyManager::get_amount_currency_premium()
{
	double amount = 0;
	for (const CurrencyType bucket : EnumList::CURRENCY_TYPE_PREMIUM)
		amount += get_amount_for_metrics(bucket);
	return amount;
}

double CurrencyManager::get_amount_currency_premium(CurrencyType bucket)
{
	return EnumHelper::is_currency_premium(bucket) ? get_amount_for_metrics(bucket) : 0;
}

double CurrencyManager::get_amount_for_metrics(CurrencyType type)
{
	const Currency* const currency = get(type);
	return currency ? currency->Amount() : 0;
}

double CurrencyManager::get_amount_max(CurrencyType type)
{
	const Currency* const currency = get(type);
	return currency ? currency->AmountMax() : 0;
}

double CurrencyManager::get_amount_start(CurrencyType type)
{
	const Currency* const currency = get(type);
	return currency ? currency->AmountStart() : 0;
}

bool CurrencyManager::is_amount_maxed(CurrencyType type)
{
	const Currency* const currency = get(type);
	return currency && currency->IsMaxed();
}

bool CurrencyManager::is_any_amount_maxed()
{
	return std::ranges::any_of(s_currency, [](const auto& entry) { return entry.second->IsMaxed(); });
}

// ---- Testing

bool CurrencyManager::has_amount(const CurrencyDelta& delta)
{
	return delta.IsValid() && has_amount(delta.CurrencyType(), delta.Amount());
}

bool CurrencyManager::has_amount(CurrencyType type, double amount)
{
	// Tested before the amount, so something free is affordable even with an amount of 0.
	if (type == CurrencyType::Free) return true;
	// Written as a negation so that NaN is refused along with zero and negative amounts.
	if (!(amount > 0)) return false;
	if (EnumHelper::is_currency_premium(type)) return has_amount_currency_premium(amount);
	const Currency* const currency = get(type);
	return currency && is_amount_valid(type) && currency->has_amount(amount);
}

bool CurrencyManager::has_amount_currency_premium(const CurrencyDelta& delta)
{
	return delta.IsValid() && delta.IsCurrencyPremium() && has_amount_currency_premium(delta.Amount());
}

bool CurrencyManager::has_amount_currency_premium(double amount)
{
	// Subtracts each bucket from the price: 30 against buckets of 10, 0, 25 and 5 ends at -10, so
	// it is covered. One bucket without a definition, or with a balance that fails its check,
	// fails the whole test.
	for (const CurrencyType bucket : EnumList::CURRENCY_TYPE_PREMIUM) {
		if (!is_amount_valid(bucket)) return false;
		amount -= get_amount_for_metrics(bucket);
	}
	return amount <= 0;
}

// Compares the balance with what the statistics say was acquired and spent, and lowers a balance that is too
// high. Soft currency is exempt, because its many small gains add up to rounding errors.
bool CurrencyManager::is_amount_valid(CurrencyType type)
{
	static constexpr double MAX_CHECKED = 1e13, MIN_TOLERANCE = 10;
	const Currency* const currency = get(type);
	if (!currency) return false;
	const double amount = currency->Amount(), start = currency->AmountStart();
	// The start amount widens the tolerance, so a wallet that still holds only its start amount
	// passes.
	const double tolerance = std::max(MIN_TOLERANCE, start);
	if (currency->IsCurrencySoft() || amount > MAX_CHECKED || amount <= tolerance) return true;

	const double acquired = Statistics::get_num_acquired(type), spent = Statistics::get_num_spent(type);
	// With a start of 100, 500 acquired and 200 spent, 400 is expected and the tolerance is 100. A
	// balance of 450 passes; one of 900 is patched to 400 and the check returns false. std::min
	// keeps the patch from raising a balance.
	const double expected = std::floor(std::floor(acquired + start) - std::floor(spent));
	if (std::abs(expected - amount) <= tolerance) return true;
	patch_amount(type, std::min(amount, std::max(0.0, expected)));
	return false;
}

// ---- Adding

void CurrencyManager::add_amount(CurrencyType type, double amount, CurrencySource source)
{
	if (!(amount > 0)) return;
	if (type == CurrencyType::Festival && FestivalManager::FeatureState() != FeatureState::Active) return;
	// For premium currency the source picks the bucket, so the type that is credited can differ
	// from the one passed in.
	if (Currency* const currency = get(EnumHelper::get_currency_type(type, source)))
		currency->change_amount(amount, source);
}

void CurrencyManager::add_amount(const CurrencyDelta& delta)
{
	if (delta.IsValid()) add_amount(delta.CurrencyType(), delta.Amount(), delta.CurrencySource());
}

void CurrencyManager::add_amount(const std::vector<CurrencyDelta>& deltas)
{
	for (const CurrencyDelta& delta : deltas) add_amount(delta);
}

// ---- Removing

bool CurrencyManager::is_valid_for_removal(CurrencyType type, CurrencySource source)
{
	// Debug, test and profit boost sources may remove any type; the resets, the festival and VIP
	// only their own; otherwise the source must be a product.
	switch (source) {
	case CurrencySource::Debug:
	case CurrencySource::UnitTest:
	case CurrencySource::ProfitBoost:
	case CurrencySource::ProfitBoostUpgradeDuration:
	case CurrencySource::ProfitBoostUpgradeMultiplier: return true;
	case CurrencySource::EggPointReset: return type == CurrencyType::EggPoint;
	case CurrencySource::Festival: return type == CurrencyType::Festival;
	case CurrencySource::HabitatPointReset: return type == CurrencyType::HabitatPoint;
	case CurrencySource::VIP: return type == CurrencyType::VIPTime;
	default: return EnumHelper::is_product(source);
	}
}

bool CurrencyManager::remove_amount(const CurrencyDelta& delta)
{
	return delta.IsValid() && remove_amount(delta.CurrencyType(), delta.Amount(), delta.CurrencySource());
}

bool CurrencyManager::remove_amount(CurrencyType type, double amount, CurrencySource source)
{
	if (!(amount > 0) || !is_valid_for_removal(type, source)) return false;
	// Premium currency is spread over buckets and goes through remove_amount_currency_premium(),
	// which returns what each bucket paid.
	if (EnumHelper::is_currency_premium(type)) return false;
	if (EnumHelper::is_token(type) && amount != 1 && source != CurrencySource::Debug) return false;
	Currency* const currency = get(type);
	// is_amount_valid() runs before the comparison because it may lower the balance; the removal
	// then fails, and a new attempt meets the corrected balance.
	if (!currency || !is_amount_valid(type) || !currency->has_amount(amount)) return false;
	currency->change_amount(-amount, source);
	return true;
}

bool CurrencyManager::remove_all(CurrencyType type, CurrencySource source)
{
	// Fails for an empty balance, for premium currency, and for tokens unless exactly one is held
	// or the source is Debug.
	return remove_amount(type, get_amount(type), source);
}

// ---- Setting

void CurrencyManager::set_amount(CurrencyType type, double amount, CurrencySource source)
{
	if (EnumHelper::is_currency_premium(type)) return set_amount_currency_premium(amount, source);
	// An empty balance skips the removal, which would fail on an amount of 0. If the source may
	// not remove this type, the old balance stays as it is.
	if (get_amount(type) > 0 && !remove_all(type, source)) return;
	add_amount(type, amount, source);
}

void CurrencyManager::patch_amount(CurrencyType type, double amount)
{
	Currency* const currency = get(type);
	if (!currency) return;
	const double previous = currency->Amount();
	currency->patch_amount(amount);
	on_currency_patch_event(type, amount, amount - previous);
}

} // namespace game
