// What boosted a lucky event.
#pragma once

#include "engine/values/enum.h"

namespace game {

ENUM(BoostSource, Invalid = -1, Video, Product)

} // namespace game
