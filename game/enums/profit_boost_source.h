// What activated a profit boost.
#pragma once

#include "engine/values/enum.h"

namespace game {

ENUM(ProfitBoostSource, Invalid = -1, CurrencyPremium, TokenProfitBoost, Video)

} // namespace game
