// The icons and texts that fly from where currency is earned to its counter.
#pragma once

#include "game/enums/currency_type.h"
#include "game/hud/flyoffs/flyoff_texts.h"

#include <vector>

namespace game {

class WidgetCurrencyDelta;
class WidgetCurrencyType;

// One icon of a currency.
class FlyoffCurrency : public FlyoffBase {
	COMPONENT(FlyoffCurrency, FlyoffBase)
	FIELDS(m_is_bonus, m_widgets_currency_delta, m_widgets_currency_type)

	game::CurrencyType CurrencyType() const { return m_currency_type; }
	bool IsBonus() const { return m_is_bonus; } // Its amount text comes later, worded as a bonus.
	void populate(game::CurrencyType type);
	void populate(const engine::Value& data) override; // a CurrencyType

private:
	bool m_is_bonus = false;
	std::vector<engine::Ref<WidgetCurrencyDelta>> m_widgets_currency_delta;
	std::vector<engine::Ref<WidgetCurrencyType>> m_widgets_currency_type;
	game::CurrencyType m_currency_type = game::CurrencyType::Invalid;
};

// FlyoffManager picks one of these by currency. The class only selects the template.
class FlyoffCurrencySoft : public FlyoffCurrency {
	COMPONENT(FlyoffCurrencySoft, FlyoffCurrency)
};
class FlyoffCurrencyPremium : public FlyoffCurrency {
	COMPONENT(FlyoffCurrencyPremium, FlyoffCurrency)
};
class FlyoffCurrencyTreat : public FlyoffCurrency {
	COMPONENT(FlyoffCurrencyTreat, FlyoffCurrency)
};
class FlyoffCurrencyEggPoint : public FlyoffCurrency {
	COMPONENT(FlyoffCurrencyEggPoint, FlyoffCurrency)
};
class FlyoffCurrencyHabitatPoint : public FlyoffCurrency {
	COMPONENT(FlyoffCurrencyHabitatPoint, FlyoffCurrency)
};
class FlyoffCurrencyFestival : public FlyoffCurrency {
	COMPONENT(FlyoffCurrencyFestival, FlyoffCurrency)
};
class FlyoffRewardKey : public FlyoffCurrency {
	COMPONENT(FlyoffRewardKey, FlyoffCurrency)
};
class FlyoffTokenFortuneWheel : public FlyoffCurrency {
	COMPONENT(FlyoffTokenFortuneWheel, FlyoffCurrency)
};
class FlyoffTokenGachaBronze : public FlyoffCurrency {
	COMPONENT(FlyoffTokenGachaBronze, FlyoffCurrency)
};
class FlyoffTokenGachaSilver : public FlyoffCurrency {
	COMPONENT(FlyoffTokenGachaSilver, FlyoffCurrency)
};
class FlyoffTokenGachaGold : public FlyoffCurrency {
	COMPONENT(FlyoffTokenGachaGold, FlyoffCurrency)
};
class FlyoffTokenProfitBoost : public FlyoffCurrency {
	COMPONENT(FlyoffTokenProfitBoost, FlyoffCurrency)
};
class FlyoffTokenProductCurrencySoft : public FlyoffCurrency {
	COMPONENT(FlyoffTokenProductCurrencySoft, FlyoffCurrency)
};
class FlyoffTokenQuestRefresh : public FlyoffCurrency {
	COMPONENT(FlyoffTokenQuestRefresh, FlyoffCurrency)
};
class FlyoffTokenQuestSkip : public FlyoffCurrency {
	COMPONENT(FlyoffTokenQuestSkip, FlyoffCurrency)
};
class FlyoffQuestPoint : public FlyoffCurrency {
	COMPONENT(FlyoffQuestPoint, FlyoffCurrency)
};
class FlyoffVIP : public FlyoffCurrency {
	COMPONENT(FlyoffVIP, FlyoffCurrency)
};
class FlyoffVIPTime : public FlyoffCurrency {
	COMPONENT(FlyoffVIPTime, FlyoffCurrency)
};
class FlyoffXP : public FlyoffCurrency {
	COMPONENT(FlyoffXP, FlyoffCurrency)
};
class FlyoffMultiplierTimed : public FlyoffCurrency {
	COMPONENT(FlyoffMultiplierTimed, FlyoffCurrency)
};

// A currency box that arrives on the board.
class FlyoffCurrencyBox : public FlyoffCurrency {
	COMPONENT(FlyoffCurrencyBox, FlyoffCurrency)
};

// The amount that rises beside a counter, and the one that rises from an opened currency box.
class FlyoffTextUpCurrency : public FlyoffTextUp {
	COMPONENT(FlyoffTextUpCurrency, FlyoffTextUp)
};
class FlyoffTextUpCurrencyBox : public FlyoffTextUp {
	COMPONENT(FlyoffTextUpCurrencyBox, FlyoffTextUp)
};

// A coin that rises from an animal.
class FlyoffCurrencySoftAnimal : public FlyoffVertical {
	COMPONENT(FlyoffCurrencySoftAnimal, FlyoffVertical)
};

} // namespace game
