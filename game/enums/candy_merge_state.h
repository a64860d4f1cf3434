// The steps of a merge on the board.
#pragma once

#include "engine/values/enum.h"

namespace game {

ENUM(CandyMergeState, Invalid = -1, Split, Shake, Smash, Scale)

} // namespace game
