// A currency icon that flies to the currency's counter.
#pragma once

#include "game/enums/currency_type.h"
#include "game/hud/flyoffs/flyoff_base.h"

namespace game {

// Placeholder: the subclasses for the individual currencies.
class FlyoffCurrency : public FlyoffBase {
	COMPONENT(FlyoffCurrency, FlyoffBase)

	game::CurrencyType CurrencyType() const { return m_currency_type; }
	void populate(game::CurrencyType type);

private:
	game::CurrencyType m_currency_type = game::CurrencyType::Invalid;
};

} // namespace game
