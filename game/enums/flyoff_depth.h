// The panel that a flyoff flies in.
#pragma once

#include "engine/values/enum.h"

namespace game {

ENUM(FlyoffDepth, Invalid = -1, UI = 210, World = 230)

} // namespace game
