/*
 * Answers what a currency is called and which groups it belongs to, leaving the grouping to the
 * rules in EnumHelper.
 */
#include "game/economy/wallet/currency_definition.h"

#include "game/app/main.h"
#include "game/rules/currency_rules.h"
#include "game/text/string_cache.h"
#include "game/util/enum_helper.h"

namespace game {

std::string CurrencyDefinition::DisplayName() const
{
	// The cached display names are used only once the game is initialized; until then callers get
	// the enum member's own string.
	if (!Main::IsGameInitialized()) return EnumHelper::get_string(m_currency_type);
	return StringCache::DISPLAY_NAMES_CURRENCY_TYPE[m_currency_type];
}

bool CurrencyDefinition::IsCurrencyPremium() const
{
	return EnumHelper::is_currency_premium(m_currency_type);
}
bool CurrencyDefinition::IsCurrencySoft() const { return EnumHelper::is_currency_soft(m_currency_type); }
bool CurrencyDefinition::IsQuest() const { return EnumHelper::is_quest(m_currency_type); }
bool CurrencyDefinition::IsToken() const { return EnumHelper::is_token(m_currency_type); }
bool CurrencyDefinition::IsTokenGacha() const { return EnumHelper::is_token_gacha(m_currency_type); }

} // namespace game
