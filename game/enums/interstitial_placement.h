// Where the game asks for a full-screen advertisement.
#pragma once

#include "engine/core/enum.h"

namespace game {

ENUM(InterstitialPlacement, Invalid = -1, GameQuit)

} // namespace game
