// One lucky event.
#pragma once

#include "game/enums/lineage_type.h"
#include "game/enums/lucky_event_type.h"

namespace game {

// Placeholder: the event's definition, state and effect are not implemented.
class LuckyEvent {
public:
	game::LineageType LineageType() const { return game::LineageType::Invalid; }
	game::LuckyEventType LuckyEventType() const { return game::LuckyEventType::Invalid; }
	bool IsInstant() const { return false; }
};

} // namespace game
