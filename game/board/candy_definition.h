// Authored data for the candies of one level.
#pragma once

#include "game/base/definition_base.h"
#include "game/enums/candy_type.h"

namespace game {

class CandyDefinition : public DefinitionBase {
	RECORD(CandyDefinition, DefinitionBase)
	FIELDS(m_display_name, m_level, m_sprite_name, m_price_currency_soft_base,
	       m_price_currency_soft_coefficient)

	std::string DisplayName() const override;
	int32_t Level() const { return m_level; } // 1-based
	int32_t SortOrder() const override { return m_level; }
	game::CandyType CandyType() const { return game::CandyType::Default; }
	const std::string& SpriteName() const { return m_sprite_name; }

	// Inputs of the shop's price formula. The shop overwrites the coefficients.
	double PriceCurrencySoftBase() const { return m_price_currency_soft_base; }
	double PriceCurrencySoftCoefficient() const { return m_price_currency_soft_coefficient; }
	void set_PriceCurrencySoftCoefficient(double value) { m_price_currency_soft_coefficient = value; }
	double PriceCurrencySoftCoefficientDynamic() const { return m_price_currency_soft_coefficient_dynamic; }
	void set_PriceCurrencySoftCoefficientDynamic(double v) { m_price_currency_soft_coefficient_dynamic = v; }

private:
	std::string m_display_name; // localization key
	std::string m_sprite_name;
	int32_t m_level = 0;
	double m_price_currency_soft_base = 0;
	double m_price_currency_soft_coefficient = 1;
	double m_price_currency_soft_coefficient_dynamic = 0;
};

} // namespace game
