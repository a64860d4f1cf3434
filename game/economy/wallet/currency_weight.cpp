/*
 * Classifies the currency of a draw entry and decides whether the entry is valid.
 */
#include "game/economy/wallet/currency_weight.h"

#include "game/economy/statistics/statistics.h"
#include "game/rules/currency_rules.h"

namespace game {

bool CurrencyWeight::IsCurrencyPremium() const { return EnumHelper::is_currency_premium(m_currency_type); }
bool CurrencyWeight::IsCurrencySoft() const { return EnumHelper::is_currency_soft(m_currency_type); }

bool CurrencyWeight::is_valid() const
{
	// The constructor without a value sets it to 0, so such an entry fails here.
	return m_currency_type != game::CurrencyType::Invalid && Value() >= 1 &&
	       Statistics::get_num_acquired(m_currency_type) > 0;
}

} // namespace game
