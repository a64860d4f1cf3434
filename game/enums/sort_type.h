// What a list is sorted by.
#pragma once

#include "engine/values/enum.h"

namespace game {

ENUM(SortType, Invalid = -1, DisplayName, EnumName, EnumValue, SortOrder, UniqueID)

} // namespace game
