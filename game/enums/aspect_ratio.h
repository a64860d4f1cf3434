// The shapes of screen that the interface is laid out for.
#pragma once

#include "engine/values/enum.h"

namespace game {

ENUM(AspectRatio, Invalid = -1, Ratio_3_4, Ratio_9_16, Ratio_9_18)

} // namespace game
