// What the animals earn.
#pragma once

#include "game/base/manager_singleton.h"
#include "game/enums/lineage_type.h"

namespace game {

class ProfitManager : public ManagerSingleton<ProfitManager> {
	COMPONENT(ProfitManager, ManagerSingleton<ProfitManager>)
	static void setup() {}
	static void refresh() {}
	static double get_offline_seconds(LineageType) { return 0; }
	static double OfflineProfit() { return 0; }
	static double MaxProfitPerSecondNoTimedBonus() { return 0; }
	static double get_profit_per_second_no_timed_bonus(LineageType) { return 0; }
	static double get_max_profit_per_second_no_timed_bonus(LineageType) { return 0; }
	static double get_offline_seconds_cap(LineageType) { return 28800; } // Placeholder: the remote list.
};

} // namespace game
