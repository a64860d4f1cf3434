// The quality of rewards and the leagues of tournaments.
#pragma once

#include "engine/values/enum.h"

namespace game {

ENUM(TierType, Invalid = -1, Wood = 1, Stone = 5, Bronze = 10, Silver = 20, Gold = 30, Platinum = 40,
     Global = 100)

} // namespace game
