// One lucky event.
#pragma once

#include "game/enums/lineage_type.h"

namespace game {

class LuckyEvent {
public:
	game::LineageType LineageType() const { return game::LineageType::Invalid; }
};

} // namespace game
