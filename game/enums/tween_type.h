// The groups of movements of a piece of interface.
#pragma once

#include "engine/core/enum.h"

namespace game {

ENUM(TweenType, Invalid = -1, All, Dismiss, Misc, Show)

} // namespace game
