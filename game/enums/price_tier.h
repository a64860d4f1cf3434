// The price steps of the store.
#pragma once

#include "engine/values/enum.h"

namespace game {

ENUM(PriceTier, Invalid = -1, One, Two, Three, Five, Seven, Ten, Fifteen, Twenty, TwentyFive, Thirty, Forty,
     Fifty, Sixty, Seventy, Eighty, Ninety, Hundred)

} // namespace game
