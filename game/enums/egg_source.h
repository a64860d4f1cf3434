// How an egg or egg box came to be.
#pragma once

#include "engine/values/enum.h"

namespace game {

ENUM(EggSource, Invalid = -1, CloudPatch = 3121655, Debug = 4051155, Default = 4052255, Dequeue = 4056655,
     EggPoint = 5071666, Enqueue = 5141155, Festival = 6051155, HabitatFirstEgg = 8010633, Hybrid = 8252255,
     LuckyEvent = 12212055, Product = 16182255, Quest = 17212255, Random = 18012255, Reward = 18052255,
     Tournament = 20155555, Tutorial = 20212255, TutorialBox = 20212266, UnitTest = 21142055)

} // namespace game
