// The player's purse.
#pragma once

#include "game/app/manager_singleton.h"
#include "game/enums/currency_source.h"
#include "game/enums/currency_type.h"

namespace game {

class CurrencyManager : public ManagerSingleton<CurrencyManager> {
	COMPONENT(CurrencyManager, ManagerSingleton<CurrencyManager>)
	static void setup() {}
	static void add_amount(CurrencyType, double /*amount*/, CurrencySource) {}
};

} // namespace game
