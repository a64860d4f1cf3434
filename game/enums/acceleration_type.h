// How an egg's incubation was last shortened.
#pragma once

#include "engine/values/enum.h"

namespace game {

ENUM(AccelerationType, Invalid = -1, Debug, None, Product, Reward, Tutorial, Video, UnitTest)

} // namespace game
