// The kinds of egg; the digits are the lowest and highest rarity that hatches.
#pragma once

#include "engine/values/enum.h"

namespace game {

ENUM(EggType, Invalid = -1, Basic_01_02 = 20102, Basic_01_03 = 20103, Basic_01_05 = 20105,
     Basic_02_05 = 20205, Basic_03_05 = 20305, Hybrid = 80000, Global = 999999999)

} // namespace game
