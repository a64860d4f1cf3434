// The orders of the animal inventory.
#pragma once

#include "engine/values/enum.h"

namespace game {

ENUM(AnimalSortType, Invalid = -1, AnimalCategory, AnimalType, Birthday, DisplayName, IsFavorite, Profit,
     Rarity)

} // namespace game
