// What restored a saved game.
#pragma once

#include "engine/values/enum.h"

namespace game {

ENUM(CloudRestoreType, Invalid = -1, RestoreCloudAuto, RestoreCloudManual, RestoreDevice)

} // namespace game
