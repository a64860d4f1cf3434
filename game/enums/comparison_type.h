// How two numbers are compared.
#pragma once

#include "engine/values/enum.h"

namespace game {

ENUM(ComparisonType, Invalid = -1, Equal, GreaterThan, GreaterThanOrEqual, LessThan, LessThanOrEqual,
     NotEqual)

} // namespace game
