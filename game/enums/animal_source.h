// How an animal was obtained.
#pragma once

#include "engine/values/enum.h"

namespace game {

// Gives each way of obtaining an animal an explicit number; the members that EggSource also has,
// such as Festival = 6051155, carry the same number there.
ENUM(AnimalSource, Invalid = -1, CloudPatch = 3121655, Debug = 4051155, Default = 4052255, EggHatch = 5070855,
     Festival = 6051155, GachaBronze = 7012255, GachaSilver = 7012266, GachaGold = 7012277,
     Product = 16182255, ProductPack = 16183355, Reward = 18052255, Tournament = 20155555,
     Tutorial = 20212255, UnitTest = 21142055)

} // namespace game
