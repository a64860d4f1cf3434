// Authored data for one currency.
#pragma once

#include "game/base/definition_base.h"
#include "game/enums/currency_type.h"

namespace game {

// The unique id is the prefix of the balance's save keys, so it must never change and must not be a prefix of
// any other key.
class CurrencyDefinition : public DefinitionBase {
	RECORD(CurrencyDefinition, DefinitionBase)
	FIELDS(m_currency_type, m_amount_start, m_amount_max)

	CurrencyDefinition() = default;
	explicit CurrencyDefinition(game::CurrencyType type) : m_currency_type(type) {}

	game::CurrencyType CurrencyType() const { return m_currency_type; }
	double AmountStart() const { return m_amount_start; } // a new player's balance
	double AmountMax() const { return m_amount_max; }     // caps the balance; if unset, the balance stays 0
	int32_t SortOrder() const override { return int32_t(m_currency_type); }
	std::string DisplayName() const override;

	bool IsCurrencyPremium() const;
	bool IsCurrencySoft() const;
	bool IsQuest() const;
	bool IsToken() const;
	bool IsTokenGacha() const;

private:
	game::CurrencyType m_currency_type = game::CurrencyType::Invalid;
	double m_amount_start = 0;
	double m_amount_max = 0;
};

} // namespace game
