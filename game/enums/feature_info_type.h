// The subjects of information bubbles.
#pragma once

#include "engine/values/enum.h"

namespace game {

ENUM(FeatureInfoType, Invalid = -1, AnimalSelection, AnimalPassiveBonus, AnimalVerbose, IAP,
     RewardProbability, Perks)

} // namespace game
