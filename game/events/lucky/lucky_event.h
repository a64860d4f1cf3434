// One lucky event.
#pragma once

#include "game/enums/lineage_type.h"
#include "game/enums/lucky_event_type.h"

namespace game {

class LuckyEvent {
public:
	game::LineageType LineageType() const { return game::LineageType::Invalid; }
	game::LuckyEventType LuckyEventType() const { return game::LuckyEventType::Invalid; }
};

} // namespace game
