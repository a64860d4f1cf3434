// The worlds that the player builds.
#pragma once

#include "engine/values/enum.h"

namespace game {

ENUM(LineageType, Invalid = -1, Earth = 0, Global = 999999999)

} // namespace game
