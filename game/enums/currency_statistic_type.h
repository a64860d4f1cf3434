// The statistics kept for a currency, as flags.
#pragma once

#include "engine/values/enum.h"

namespace game {

ENUM(CurrencyStatisticType, None = 0, Acquired = 1, AcquiredLevel = 2, Current = 4, Spent = 8,
     SpentLevel = 16, Max = 32, All = -1)

} // namespace game
