// The animations of animals.
#pragma once

#include "engine/values/enum.h"

namespace game {

// Numbers the animations with gaps between groups; the idle variations are consecutive, so
// IdleVariation_02 is 20 + 2 = 22.
ENUM(AnimationType, Invalid = -1, Feed = 0, FeedWait = 1, Idle = 10, IdleVariation_00 = 20,
     IdleVariation_01 = 21, IdleVariation_02 = 22, IdleVariation_03 = 23, Walk = 30, Affection = 40,
     Celebrate = 50, Blink = 60, Sleep = 70)

} // namespace game
