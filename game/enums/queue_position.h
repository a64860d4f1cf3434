// Where a model is drawn, seen from a piece of interface.
#pragma once

#include "engine/core/enum.h"

namespace game {

ENUM(QueuePosition, Back = 0, Front, Equal)

} // namespace game
