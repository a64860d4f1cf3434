// The worlds of the game.
#pragma once

#include "engine/core/event.h"
#include "game/base/manager_singleton.h"
#include "game/enums/currency_type.h"
#include "game/enums/lineage_type.h"

namespace game {

class LineageManager : public ManagerSingleton<LineageManager> {
	COMPONENT(LineageManager, ManagerSingleton<LineageManager>)
	static void setup() {}
	static inline engine::Event<> on_lineage_changed_event;
	static LineageType ActiveLineageType() { return LineageType::Earth; }
	static CurrencyType get_currency_soft(LineageType lineage)
	{
		return lineage == LineageType::Earth ? CurrencyType::Soft : CurrencyType::Invalid;
	}
};

} // namespace game
