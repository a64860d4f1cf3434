// An amount of a currency as an entry of a weighted draw.
#pragma once

#include "game/enums/currency_type.h"
#include "game/util/weighted_object.h"

namespace game {

class CurrencyWeight : public WeightedInt {
public:
	CurrencyWeight(game::CurrencyType type, int32_t weight) : CurrencyWeight(type, 0, weight) {}
	CurrencyWeight(game::CurrencyType type, int32_t value, int32_t weight)
	    : WeightedInt(value, weight), m_currency_type(type)
	{}

	game::CurrencyType CurrencyType() const { return m_currency_type; }
	bool IsCurrencyPremium() const;
	bool IsCurrencySoft() const;
	bool is_valid() const override; // Needs a value, and a currency that the player has acquired before.

private:
	game::CurrencyType m_currency_type;
};

} // namespace game
