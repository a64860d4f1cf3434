// Why an animal's weight in the gacha was changed, as flags.
#pragma once

#include "engine/values/enum.h"

namespace game {

ENUM(AnimalGachaWeightReason, Invalid = -1, None = 0, AnimalIsLocked = 1, AnimalIsNotAvailableOnDisk = 2,
     AnimalIsNotGacha = 4, AnimalIsOnCooldown = 8, DuplicateBanned = 16, FestivalDoesNotMatch = 32,
     Empty = 64, Decay = 128, IsOnCooldownRarity_05 = 256)

} // namespace game
