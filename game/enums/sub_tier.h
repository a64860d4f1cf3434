// A step within a tier.
#pragma once

#include "engine/values/enum.h"

namespace game {

ENUM(SubTier, Invalid = -1, _00, _01, _02, _03, _04, _05, _06, _07, _08, _09)

} // namespace game
