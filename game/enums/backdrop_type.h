// What darkens or blocks the view behind a piece of interface.
#pragma once

#include "engine/values/enum.h"

namespace game {

ENUM(BackdropType, Invalid = -1, Loading = 1250, Popup = 1650, Tutorial = 2050, TutorialFaint = 2055,
     World = 2350)

} // namespace game
