// Pays what the animals earn, every frame and for the time away.
#pragma once

#include "engine/core/event.h"
#include "game/base/manager_singleton.h"
#include "game/enums/lineage_type.h"
#include "game/util/ptr.h"

#include <vector>

namespace game {

class Animal;
class ProfitInfo;
class TimedEffectBase;
enum class CurrencyType : int32_t;

// Ticks every owned animal up to the game clock and adds the total to the wallet. The first tick after a
// start, a pause or a change of lineage pays the offline profit; each animal caps it for itself.
class ProfitManager : public ManagerSingleton<ProfitManager> {
	COMPONENT(ProfitManager, ManagerSingleton<ProfitManager>)

	static void setup();
	static void refresh();
	static void tick(); // Runs every frame.

	// ---- The active lineage. All are 0 or false before the first refresh.
	static bool IsFirstTick();
	static double ProfitPerSecond();
	static double ProfitPerSecondNoTimedBonus();
	static double ProfitPerSecondBonus() { return ProfitPerSecond() - ProfitPerSecondNoTimedBonus(); }
	static double MaxProfitPerSecond();
	static double MaxProfitPerSecondNoTimedBonus();
	static double OfflineProfit();
	static double OfflineSeconds();
	static double OfflineSecondsCap();

	// ---- Any lineage, or that of a soft currency. All are null or 0 for Invalid.
	static ProfitInfo* get_profit_info(LineageType lineage_type);
	static double get_profit_per_second(LineageType lineage_type);
	static double get_profit_per_second_no_timed_bonus(LineageType lineage_type);
	static double get_max_profit_per_second(LineageType lineage_type);
	static double get_max_profit_per_second(CurrencyType currency_soft);
	static double get_max_profit_per_second_no_timed_bonus(LineageType lineage_type);
	static double get_max_profit_per_second_no_timed_bonus(CurrencyType currency_soft);
	static double get_offline_profit(LineageType lineage_type);
	static double get_offline_seconds(LineageType lineage_type);
	static double get_offline_seconds_cap(LineageType lineage_type); // -1 if the remote list lacks it
	static void pause(LineageType lineage_type);
	static void unpause(LineageType lineage_type);

	// Raised after a tick in which an animal recalculated its profit, or the sum changed.
	static inline engine::Event<LineageType, double /*previous*/, double> on_profit_per_second_changed_event;

protected:
	void on_frame(float) override { tick(); }

private:
	static void add_listeners();
	static void on_lineage_changed_listener(LineageType previous, LineageType lineage_type);
	static void on_game_paused_listener();
	static void on_game_unpaused_listener();

	// These note the bonuses that ended between the previous tick and `time`.
	static void add_extra_timestamp(double time, const std::vector<Ptr<Animal>>& animals);
	static void add_extra_timestamp(double time, const TimedEffectBase* timed_effect);
	static void add_extra_timestamp(double time, double time_end);
};

} // namespace game
