// What boosted a lucky event.
#pragma once

#include "engine/core/enum.h"

namespace game {

ENUM(BoostSource, Invalid = -1, Video, Product)

} // namespace game
