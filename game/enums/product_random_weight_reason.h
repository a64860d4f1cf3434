// Why a random product has no weight, as flags.
#pragma once

#include "engine/values/enum.h"

namespace game {

ENUM(ProductRandomWeightReason, Invalid = -1, None = 0, AnimalIsLocked = 1, AnimalIsNotAvailableOnDisk = 2,
     EggIsNotDefined = 4, EggIsWaitingForAssetBundle = 8, EvolutionIsLocked = 16, PlayerLevelIsTooLow = 32,
     TreatIsNotAcquired = 64)

} // namespace game
