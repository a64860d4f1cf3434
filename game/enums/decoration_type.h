// The pictures of a festival.
#pragma once

#include "engine/values/enum.h"

namespace game {

ENUM(DecorationType, Invalid = -1, Background = 2010055, Currency = 3210055, Feature = 6050055,
     RewardWooden = 18055501, RewardStone = 18055502, RewardBronze = 18055503, RewardSilver = 18055504,
     RewardGold = 18055505, RewardPlatinum = 18055506, Splash = 19160055)

} // namespace game
