// The sides of an object.
#pragma once

#include "engine/values/enum.h"

namespace game {

ENUM(Direction, Invalid = -1, Bottom, Center, Left, Right, Top)

} // namespace game
