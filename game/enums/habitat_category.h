// The landscapes of habitats.
#pragma once

#include "engine/values/enum.h"

namespace game {

// Numbers the landscapes from 40005 to 200005; Transition and Periphery lie far above them, and
// Global is the highest.
ENUM(HabitatCategory, Invalid = -1, Desert = 40005, Forest = 60005, Grassland = 70005, Ice = 90005,
     Jungle = 100005, Mountain = 130005, Savannah = 190005, Tundra = 200005, Transition = 1000000,
     Periphery = 10000000, Global = 999999999)

} // namespace game
