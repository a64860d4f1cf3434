// How rare an animal is.
#pragma once

#include "engine/values/enum.h"

namespace game {

ENUM(Rarity, Invalid = -1, Common = 1, Uncommon = 2, Rare = 3, Epic = 4, Legendary = 5, Mythic = 6,
     Global = 999999999)

} // namespace game
