// A touch's state, as the game sees it.
#pragma once

#include "engine/values/enum.h"

namespace game {

ENUM(InputState, Invalid = -1, Drag, Hold, NewTouch, None, Release, SwipeRelease)

} // namespace game
