// The kinds of candy box.
#pragma once

#include "engine/values/enum.h"

namespace game {

ENUM(CandyBoxType, Invalid = -1, Default, VideoUpgrade)

} // namespace game
