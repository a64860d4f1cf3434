// Widgets that stand for a currency without an amount.
#pragma once

#include "game/economy/wallet/currency_delta.h"
#include "game/ui/widgets/widget_enum_display.h"

#include <optional>

namespace game {

// Activates the displays that list the currency.
class WidgetCurrencyType : public WidgetEnumDisplay<CurrencyType> {
	class Display : public EnumDisplay<CurrencyType> {
		RECORD(Display, EnumDisplayBase)
		FIELDS(m_currency_types)

		const std::vector<CurrencyType>& Values() const override { return m_currency_types; }

	private:
		std::vector<CurrencyType> m_currency_types;
	};

	COMPONENT(WidgetCurrencyType, WidgetEnumDisplay<CurrencyType>)
	FIELDS(m_displays)

	using WidgetEnumDisplay::populate;
	void populate(const std::optional<CurrencyDelta>& delta)
	{
		populate(delta ? delta->CurrencyType() : CurrencyType::Invalid);
	}

protected:
	std::vector<EnumDisplay<CurrencyType>*> Displays() override { return all_of(m_displays); }
	void cache_value() override { m_value = CurrencyType::Invalid; }

private:
	std::vector<Display> m_displays;
};

// Marks an authored picture with the currency that it shows.
class WidgetCurrencyVisual : public WidgetBase {
	COMPONENT(WidgetCurrencyVisual, WidgetBase)
	FIELDS(m_currency_type)

	game::CurrencyType CurrencyType() const { return m_currency_type; }

private:
	game::CurrencyType m_currency_type = game::CurrencyType::Invalid;
};

} // namespace game
