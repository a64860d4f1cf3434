// Times in which the animals earn more.
#pragma once

#include "engine/core/event.h"
#include "game/base/manager_singleton.h"
#include "game/enums/lineage_type.h"
#include "game/enums/profit_boost_bonus_state.h"
#include "game/enums/profit_boost_source.h"

namespace game {

class TimedEffect;

class ProfitBoostManager : public ManagerSingleton<ProfitBoostManager> {
	COMPONENT(ProfitBoostManager, ManagerSingleton<ProfitBoostManager>)
	static void setup() {}
	static ProfitBoostBonusState get_bonus_state(LineageType) { return ProfitBoostBonusState::Invalid; }
	static inline engine::Event<LineageType, ProfitBoostSource> on_profit_boost_activated_event;
	static TimedEffect* ActiveProfitBoost() { return nullptr; } // Placeholder: no boost ever runs.
	static inline engine::Event<LineageType> on_profit_boost_expired_event;
	static inline engine::Event<LineageType> on_profit_boost_upgraded_event;
};

} // namespace game
