// Shared constants of the egg enumerations.
#pragma once

#include "game/enums/egg_type.h"

#include <vector>

namespace game::EggEnums {

inline const std::vector<EggType> EMPTY_EGG_TYPE;

} // namespace game::EggEnums
