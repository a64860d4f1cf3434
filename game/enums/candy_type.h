// The kinds of candy.
#pragma once

#include "engine/values/enum.h"

namespace game {

ENUM(CandyType, Invalid = -1, Default)

} // namespace game
