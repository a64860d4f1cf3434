// How a box was opened.
#pragma once

#include "engine/values/enum.h"

namespace game {

ENUM(OpenType, Invalid = -1, Auto, Debug, Tap, Tutorial, UnitTest)

} // namespace game
