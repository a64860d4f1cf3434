// Where a model is drawn relative to a UI element.
#pragma once

#include "engine/values/enum.h"

namespace game {

ENUM(QueuePosition, Back = 0, Front, Equal)

} // namespace game
