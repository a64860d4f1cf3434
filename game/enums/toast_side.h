// The edge of the screen that a toast appears at.
#pragma once

#include "engine/values/enum.h"

namespace game {

ENUM(ToastSide, Invalid = -1, Left, Right, Top)

} // namespace game
