// An authored amount of currency that belongs to a rarity.
#pragma once

#include "game/base/definition_base.h"
#include "game/economy/wallet/currency_delta.h"
#include "game/enums/rarity.h"

namespace game {

class CurrencyRarityDefinition : public DefinitionBase {
	RECORD(CurrencyRarityDefinition, DefinitionBase)
	FIELDS(m_rarity, m_currency_delta)

	game::Rarity Rarity() const { return m_rarity; }
	// The methods here share their names with types, which hides those types inside the class, so
	// they are written with game:: in front.
	const game::CurrencyDelta& CurrencyDelta() const { return m_currency_delta; }
	// This and the next two read from the delta, so amount, type and source cannot disagree with
	// it.
	double Amount() const { return m_currency_delta.Amount(); }
	game::CurrencyType CurrencyType() const { return m_currency_delta.CurrencyType(); }
	game::CurrencySource CurrencySource() const { return m_currency_delta.CurrencySource(); }

private:
	game::Rarity m_rarity = game::Rarity::Invalid;
	game::CurrencyDelta m_currency_delta;
};

} // namespace game
