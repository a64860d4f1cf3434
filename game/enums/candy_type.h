// The kinds of candy.
#pragma once

#include "engine/core/enum.h"

namespace game {

ENUM(CandyType, Invalid = -1, Default)

} // namespace game
