// The parts of a mascot's picture that can be swapped.
#pragma once

#include "engine/values/enum.h"

namespace game {

ENUM(SpriteSwapType, Invalid = 0, MouthOpen = 1, MouthClose = 2, EyesOpen = 100, EyesPartial = 101,
     EyesClosed = 102, Arms = 200, Legs = 300, Tail = 400, EyeWinkOpen = 500, EyeWinkPartial = 501,
     EyeWinkClosed = 502, MouthTalkAH = 600, MouthTalkEEE = 601, MouthTalkFFF = 602, MouthTalkOH = 603,
     MouthTalkUH = 604)

} // namespace game
