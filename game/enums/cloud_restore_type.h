// What restored a saved game.
#pragma once

#include "engine/core/enum.h"

namespace game {

ENUM(CloudRestoreType, Invalid = -1, RestoreCloudAuto, RestoreCloudManual, RestoreDevice)

} // namespace game
