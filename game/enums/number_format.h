// How large numbers are written.
#pragma once

#include "engine/values/enum.h"

namespace game {

ENUM(NumberFormat, Default = 0, Scientific)

} // namespace game
