// The rig of an animal's model.
#pragma once

#include "engine/values/enum.h"

namespace game {

ENUM(RigType, Invalid = -1)

} // namespace game
