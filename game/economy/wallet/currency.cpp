/*
 * Holds one currency's saved balance, changes it and reports the change. change_amount() works on
 * the whole amount, stores the result, then informs the statistics and the listeners;
 * patch_amount() replaces the balance and tells only the statistics. The definition supplies type,
 * start and maximum, and without one they read as Invalid, 0 and 0.
 */
#include "game/economy/wallet/currency.h"

#include "framework/runtime/numbers/random_helper.h"
#include "game/economy/statistics/statistics.h"
#include "game/rules/currency_rules.h"

#include <cmath>

namespace game {

// Saved balances carry a small random fraction, so that equal amounts differ in the save. Amount() drops it.
static double any_fraction() { return hadrix::RandomHelper::random(0.0, 0.001); }

std::shared_ptr<Currency> Currency::create(std::shared_ptr<CurrencyDefinition> definition)
{
	auto currency = std::make_shared<Currency>();
	currency->assign_definition(std::move(definition));
	// A stored balance is kept even if it is 0, so the start amount is granted only once. The
	// definition must be assigned by now, because AmountStart() reads it.
	if (currency->m_definition && !currency->m_amount.is_stored())
		currency->m_amount = currency->AmountStart();
	return currency;
}

void Currency::assign_definition(std::shared_ptr<game::DefinitionBase> definition, const std::string& hex)
{
	// The cast must come before the move below, which empties the pointer. A definition of another
	// class leaves m_definition null.
	m_definition = std::dynamic_pointer_cast<CurrencyDefinition>(definition);
	SaveObjectBase::assign_definition(std::move(definition), hex);
}

void Currency::cache_save_keys(const std::string& crumb)
{
	SaveObjectBase::cache_save_keys(crumb);
	// A NaN would otherwise survive every later change, since any sum with it is NaN again.
	if (std::isnan(m_amount)) patch_amount(0);
}

double Currency::Amount() const
{
	const double amount = m_amount;
	// A saved 12.0007 counts as 12; anything below 1, negative values included, counts as 0.
	return amount < 1 ? 0 : std::floor(amount);
}

game::CurrencyType Currency::CurrencyType() const
{
	return m_definition ? m_definition->CurrencyType() : game::CurrencyType::Invalid;
}

void Currency::change_amount(double change, CurrencySource source)
{
	if (change == 0) return;
	const double amount = Amount();
	// With 95 held and a maximum of 100, a gain of 10 stores exactly 100. Spending 5 from 12.0007
	// stores 7, as the fraction is added only to gains.
	if (amount > AmountMax() - change)
		m_amount = AmountMax();
	else
		m_amount = amount + change + (change > 0 ? any_fraction() : 0);
	Statistics::update_currency(*this, change, source);
	if (const ChangeEvent* const changed = changed_event(CurrencyType())) (*changed)(*this, change, source);
	if (change > 0) on_currency_added_event(*this, change, source);
}

void Currency::patch_amount(double amount)
{
	m_amount = amount + any_fraction();
	Statistics::patch_currency(*this);
}

// The premium and token groups each share one event, so they are tested before the single types.
Currency::ChangeEvent* Currency::changed_event(game::CurrencyType type)
{
	using enum game::CurrencyType;
	if (EnumHelper::is_currency_premium(type)) return &on_currency_premium_changed_event;
	if (EnumHelper::is_token(type)) return &on_currency_token_changed_event;
	switch (type) {
	case EggPoint: return &on_currency_egg_point_changed_event;
	case Festival: return &on_currency_festival_changed_event;
	case HabitatPoint: return &on_currency_habitat_point_changed_event;
	case RewardKey: return &on_currency_reward_key_changed_event;
	case Soft: return &on_currency_soft_changed_event;
	case Treat: return &on_currency_treat_changed_event;
	case VIP: return &on_currency_vip_changed_event;
	case VIPTime: return &on_currency_vip_time_changed_event;
	case XP: return &on_currency_xp_changed_event;
	default: return nullptr;
	}
}

int32_t Currency::get_sort_int(SortType type) const
{
	return m_definition ? m_definition->get_sort_int(type) : 0;
}
std::string Currency::get_sort_string(SortType type) const
{
	return m_definition ? m_definition->get_sort_string(type) : std::string();
}

} // namespace game
