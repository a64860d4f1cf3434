// The kinds of parameters of animation state machines.
#pragma once

#include "engine/values/enum.h"

namespace game {

ENUM(StateMachineParamType, Invalid = -1, Float = 1, Int = 3, Bool = 4, Trigger = 9)

} // namespace game
