// How hard a quest or achievement is.
#pragma once

#include "engine/values/enum.h"

namespace game {

ENUM(Difficulty, Invalid = -1, Easy, Medium, Hard, Extreme)

} // namespace game
