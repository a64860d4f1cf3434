// Where a lucky-event box came from.
#pragma once

#include "engine/values/enum.h"

namespace game {

ENUM(LuckyEventSource, Invalid = -1, Debug = 4051155, Default = 4052255, QuickBuy = 17210222,
     Timer = 20093333, Tutorial = 20212255, TutorialBox = 20212266, UnitTest = 21142055)

} // namespace game
