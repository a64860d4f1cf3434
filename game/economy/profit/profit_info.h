// What the animals of a world earn, and have earned while the player was away.
#pragma once

#include "engine/core/event.h"

namespace game {

class ProfitInfo {
public:
	bool IsFirstTick() const { return false; }
	double OfflineSeconds() const { return 0; }
	double TimeEventSent() const { return 0; }
	double SecondsSinceEvent() const { return 0; }
	static inline engine::Event<ProfitInfo*> on_profit_info_tick_event;
};

} // namespace game
