// The tween groups of a UI element.
#pragma once

#include "engine/values/enum.h"

namespace game {

ENUM(TweenType, Invalid = -1, All, Dismiss, Misc, Show)

} // namespace game
