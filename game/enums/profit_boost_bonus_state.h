// The state of a lineage's profit-boost bonus.
#pragma once

#include "engine/values/enum.h"

namespace game {

ENUM(ProfitBoostBonusState, Invalid = -1, Active, Available, Expired)

} // namespace game
