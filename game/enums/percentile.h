// The bucket of a player's rank, in percent of the best players.
#pragma once

#include "engine/values/enum.h"

namespace game {

ENUM(Percentile, Invalid = -1, TopOne = 1, TopTwo = 2, TopThree = 3, TopTen = 10, TopTwentyFive = 25,
     TopFifty = 50, TopEighty = 80, TopNinety = 90, TopHundred = 100)

} // namespace game
